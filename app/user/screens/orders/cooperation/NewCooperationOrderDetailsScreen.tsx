import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { CardButton } from '#core/widgets/frames/CardButton.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { DigitsField, Row, TextArea, TextField } from '../fields.tsx';
import forms from '../forms.module.css';
import styles from './NewCooperationOrderDetailsScreen.module.css';
import { NewCooperationOrderDetailsScreenProvider } from './NewCooperationOrderDetailsScreenProvider.tsx';

/** Whom the partners answer, and about what. Once it is sent, the payment follows. */
export const NewCooperationOrderDetailsScreen = observer(function NewCooperationOrderDetailsScreen({
  order,
}: {
  order: ServiceOrder;
}) {
  const details = useStateObject(() => new NewCooperationOrderDetailsScreenProvider(order));
  return (
    <BaseScaffold
      title={tr('service_order_details')}
      footer={
        <BottomFooterButton onClick={details.isNextEnabled ? details.goNext : undefined}>
          {tr('order_service')}
        </BottomFooterButton>
      }
    >
      <div className={forms.form}>
        <Row>
          <TextField
            order={order}
            name="userFullName"
            label="full_name_three"
            hint="type_here_full_name_three"
            autoComplete="name"
          />
        </Row>
        <Row>
          <DigitsField
            order={order}
            name="userPhone"
            label="phone_num"
            hint="type_here_phone_number"
            phone="national"
            maxLength={10}
          />
        </Row>
        <RoundedContainer>
          <CardButton className={styles.place} onClick={details.setLocation}>
            <strong>{tr('order_location')}</strong>
            <span className={clsx(!order.locationName && styles.missing)}>
              {order.locationName || tr('add_location_name')}
            </span>
            <Icon name="pen-to-square" color="hint" size={14} />
          </CardButton>
        </RoundedContainer>
        <Row>
          <TextArea order={order} name="description" label="order_details" hint="type_here_cooperation_more_details" />
        </Row>
      </div>
    </BaseScaffold>
  );
});
