import { observer } from 'mobx-react-lite';
import { decimalNumber } from '#core/localization/numbers.ts';
import { tr } from '#core/localization/tr.ts';
import type { Service } from '#core/models/Service.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { AsyncView } from '#core/widgets/AsyncView.tsx';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { ChoicesList } from '#core/widgets/choices/ChoicesList.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { CardButton } from '#core/widgets/frames/CardButton.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { EmptyListLoader } from '#core/widgets/lists/EmptyListLoader.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { openProviderApp } from '../../openProviderApp.ts';
import type { OrderStart } from '../createOrder.ts';
import styles from './NewCooperationOrderTypeScreen.module.css';
import { NewCooperationOrderTypeScreenProvider } from './NewCooperationOrderTypeScreenProvider.ts';
import { NewCooperationOrderUploadingScreen } from './NewCooperationOrderUploadingScreen.tsx';

/** Lets the user choose a service of the partner agencies. */
export const NewCooperationOrderTypeScreen = observer(function NewCooperationOrderTypeScreen(start: OrderStart) {
  const type = useStateObject(() => new NewCooperationOrderTypeScreenProvider(start));
  const goNext = () => {
    type.write();
    navigateTo(<NewCooperationOrderUploadingScreen order={type.order} />);
  };
  return (
    <BaseScaffold
      title={tr('cooperation_type')}
      footer={<BottomFooterButton onClick={type.selectedService && goNext}>{tr('next')}</BottomFooterButton>}
    >
      <div className={styles.page}>
        <AsyncView data={type.subServices} loading={<EmptyListLoader />}>
          {(parts) =>
            parts.length === 0 ? (
              <EmptyListText>{tr('no_results')}</EmptyListText>
            ) : (
              <ChoicesList
                items={parts.map(({ id = '', name = '' }) => ({ value: id, label: name }))}
                value={type.selectedId}
                onChange={type.choose}
              />
            )
          }
        </AsyncView>
        <RoundedContainer>
          {/* Providers can become partners in their own app. */}
          <CardButton className={styles.join} onClick={openProviderApp}>
            {tr('join_for_cooperation_offers')}
          </CardButton>
        </RoundedContainer>
        <Commission service={start.parentService} />
      </div>
    </BaseScaffold>
  );
});

/** Formats an amount. Old database records may contain text, which is shown unchanged. */
const formatAmount = (value: number | string) => (typeof value === 'number' ? decimalNumber(value) : value);

/** Shows the commission in a bar that stays visible while the list scrolls. */
const Commission = observer(function Commission({ service: { priceType, priceTypeValue } }: { service: Service }) {
  if (priceTypeValue === undefined || priceTypeValue === '') return null;
  return (
    <RoundedContainer className={styles.commission}>
      {tr('service_comm')}
      <strong>
        {priceType === 'percentage' ? `${priceTypeValue} %` : `${formatAmount(priceTypeValue)} ${tr('rial')}`}
      </strong>
    </RoundedContainer>
  );
});
