import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { ServiceOrder } from '../../models/ServiceOrder.ts';
import { openSheet } from '../../navigation/navigation.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { CancelReasonBottomSheet } from './CancelReasonBottomSheet.tsx';

/** Only Reem, who placed this order, can cancel it. */
const order = new ServiceOrder({ id: 'order606' });

export const OfAStoredOrder = observer(() => (
  <UnfilledButton
    onClick={() => openSheet(<CancelReasonBottomSheet serviceOrder={order} previousPage="/OrderScreen" />)}
  >
    {tr('cancel_order')}
  </UnfilledButton>
));
