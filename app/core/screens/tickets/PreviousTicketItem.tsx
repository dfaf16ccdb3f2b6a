import { observer } from 'mobx-react-lite';
import { AuthService } from '../../data/AuthService.ts';
import { plainDateAndTime } from '../../localization/dates.ts';
import type { Ticket } from '../../models/Ticket.ts';
import { FirestoreTicketRepo } from '../../repositories/FirestoreTicketRepo.ts';
import { save } from '../../services/save.tsx';
import { RoundedContainer } from '../../widgets/frames/RoundedContainer.tsx';
import { isolatePhoneNumbers } from '../../widgets/isolatePhoneNumbers.tsx';
import { openConversation } from '../chat/openChat.ts';
import styles from './PreviousTicketItem.module.css';

/** A support ticket. Tapping it opens the chat in which the ticket is answered. */
export const PreviousTicketItem = observer(function PreviousTicketItem({ ticket }: { ticket: Ticket }) {
  const { ticketCategory, ticketType, dateTime, message } = ticket;
  const date = dateTime?.toDate();

  const openTicketChat = () => {
    const ownUid = AuthService.instance.signedInUid();
    return save(() => FirestoreTicketRepo.instance.openTicket(ticket, ownUid), {
      onSaved({ uid: id = '', members }) {
        openConversation(id, { conversationMember: members.find(({ uid }) => uid !== ownUid) });
      },
    });
  };

  return (
    <RoundedContainer>
      <button type="button" className={styles.ticket} onClick={openTicketChat}>
        <strong>{ticketCategory ?? `-${ticketType ?? ''}`}</strong>
        {date && (
          <time dateTime={date.toISOString()} dir="ltr">
            {plainDateAndTime(date)}
          </time>
        )}
        <p dir="auto">{isolatePhoneNumbers(message)}</p>
      </button>
    </RoundedContainer>
  );
});
