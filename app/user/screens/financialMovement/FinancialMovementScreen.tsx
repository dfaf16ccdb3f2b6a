import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { FinancialMovement } from '#core/models/FinancialMovement.ts';
import { Cards } from '#core/widgets/frames/Cards.tsx';
import type { PagedList } from '#core/widgets/lists/PagedList.ts';
import { PagedListView } from '#core/widgets/lists/PagedListView.tsx';
import { DynamicButtonScreen } from '#core/widgets/toggles/DynamicButtonScreen.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { FinancialMovementItem } from './FinancialMovementItem.tsx';
import { FinancialMovementScreenProvider } from './FinancialMovementScreenProvider.ts';

/** Lists the unpaid and the paid fees of the signed-in user. */
export const FinancialMovementScreen = observer(function FinancialMovementScreen() {
  const movements = useStateObject(() => new FinancialMovementScreenProvider());
  const renderPage = (list: PagedList<FinancialMovement>, empty: string) => (
    <Cards>
      <PagedListView list={list} emptyText={empty}>
        {(movement) => <FinancialMovementItem key={movement.id} movement={movement} pay={movements.pay} />}
      </PagedListView>
    </Cards>
  );
  return (
    <DynamicButtonScreen
      title={tr('financial_move')}
      provider={movements.pages}
      labels={[tr('unpaid'), tr('paid')]}
      pages={[renderPage(movements.unpaid, tr('no_paid_finan')), renderPage(movements.paid, tr('paid_finan'))]}
    />
  );
});
