import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Service } from '#core/models/Service.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { AsyncList } from '#core/widgets/lists/AsyncList.tsx';
import { EmptyListLoader } from '#core/widgets/lists/EmptyListLoader.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import type { OrderStart } from '../createOrder.ts';
import { openOrderLocation } from '../openOrder.ts';
import styles from './NewServiceOrderTypeScreen.module.css';
import { NewServiceOrderTypeScreenProvider } from './NewServiceOrderTypeScreenProvider.ts';

/** Lets the user choose a sub-service. If there is only one, it is chosen automatically. */
export const NewServiceOrderTypeScreen = observer(function NewServiceOrderTypeScreen(start: OrderStart) {
  const screen = useEntry();
  const type = useStateObject(
    () =>
      new NewServiceOrderTypeScreenProvider(start, (order) => {
        // The user may have opened another screen while the list was loading.
        if (screen.isOpen && !screen.isCovered) openOrderLocation(order);
      }),
  );
  return (
    <BaseScaffold
      cards
      title={tr('new_service_order_type_title')}
      footer={<BottomFooterButton onClick={type.selectedSubService && type.goNext}>{tr('next')}</BottomFooterButton>}
    >
      <AsyncList data={type.subServices} emptyText={tr('no_results')} picture={null} loading={<EmptyListLoader />}>
        {(subService) => <SubService key={subService.id} subService={subService} type={type} />}
      </AsyncList>
    </BaseScaffold>
  );
});

const SubService = observer(function SubService({
  subService,
  type,
}: {
  subService: Service;
  type: NewServiceOrderTypeScreenProvider;
}) {
  const isChosen = subService.id === type.selectedId;
  return (
    <div className={styles.subService}>
      <button type="button" aria-pressed={isChosen} onClick={() => type.changeSelectItem(subService)}>
        {subService.name}
        {isChosen && <Icon name="circle-check" size={20} />}
      </button>
      {isChosen && subService.description && <p>{subService.description}</p>}
    </div>
  );
});
