import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { FormScreen } from '#core/widgets/forms/FormScreen.tsx';
import { PlaceRow } from '#core/widgets/forms/PlaceRow.tsx';
import { LongTextRow, TextRow } from '#core/widgets/forms/TextRow.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { OrderPrice } from '../OrderPrice.tsx';
import { NewCooperationOrderDetailsScreenProvider } from './NewCooperationOrderDetailsScreenProvider.tsx';

/** Asks for the contact data, location and description that the partner agencies receive. */
export const NewCooperationOrderDetailsScreen = observer(function NewCooperationOrderDetailsScreen({
  order,
}: {
  order: ServiceOrder;
}) {
  const details = useStateObject(() => new NewCooperationOrderDetailsScreenProvider(order));
  return (
    <FormScreen
      title={tr('service_order_details')}
      submitLabel={tr('order_service')}
      canSend={details.isNextEnabled}
      onSubmit={details.goNext}
    >
      <OrderPrice order={order} />
      <TextRow
        model={order}
        name="userFullName"
        label="full_name_three"
        hint="type_here_full_name_three"
        autoComplete="name"
      />
      <TextRow model={order} name="userPhone" label="phone_num" hint="type_here_phone_number" phone="+966" />
      <PlaceRow
        label="order_location"
        hint="add_location_name"
        value={order.locationName}
        onClick={details.setLocation}
      />
      <LongTextRow model={order} name="description" label="order_details" hint="type_here_cooperation_more_details" />
    </FormScreen>
  );
});
