import { observer } from 'mobx-react-lite';
import { AuthService } from '../../data/AuthService.ts';
import { tr } from '../../localization/tr.ts';
import { UsersRepo } from '../../repositories/UsersRepo.ts';
import { AsyncData } from '../../widgets/AsyncData.ts';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { AsyncList } from '../../widgets/lists/AsyncList.tsx';
import { useStateObject } from '../../widgets/useStateObject.ts';
import { PreviousTicketItem } from './PreviousTicketItem.tsx';

const readTickets = () => UsersRepo.instance.getUserOrProviderTickets(AuthService.instance.currentUserUid() ?? '');

/** The support tickets of the user, newest first. */
export const PreviousTicketsScreen = observer(function PreviousTicketsScreen() {
  const tickets = useStateObject(() => new AsyncData(readTickets));
  return (
    <BaseScaffold title={tr('prev_tickets')} cards>
      <AsyncList data={tickets} emptyText={tr('no_tickets')}>
        {(ticket) => <PreviousTicketItem key={ticket.id} ticket={ticket} />}
      </AsyncList>
    </BaseScaffold>
  );
});
