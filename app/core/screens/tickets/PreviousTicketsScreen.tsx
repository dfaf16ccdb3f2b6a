import { observer } from 'mobx-react-lite';
import { AuthService } from '../../data/AuthService.ts';
import { tr } from '../../localization/tr.ts';
import { UsersRepo } from '../../repositories/UsersRepo.ts';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { ReadList } from '../../widgets/lists/ReadList.tsx';
import { Reading } from '../../widgets/Reading.ts';
import { useStateObject } from '../../widgets/useStateObject.ts';
import { PreviousTicketItem } from './PreviousTicketItem.tsx';

const readTickets = () => UsersRepo.instance.getUserOrProviderTickets(AuthService.instance.currentUserUid() ?? '');

/** The support tickets of the user, newest first. */
export const PreviousTicketsScreen = observer(function PreviousTicketsScreen() {
  const tickets = useStateObject(() => new Reading(readTickets));
  return (
    <BaseScaffold title={tr('prev_tickets')} cards>
      <ReadList reading={tickets} empty={tr('no_tickets')}>
        {(ticket) => <PreviousTicketItem key={ticket.id} ticket={ticket} />}
      </ReadList>
    </BaseScaffold>
  );
});
