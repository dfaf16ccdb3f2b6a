import { observer } from 'mobx-react-lite';
import type { ReactElement } from 'react';
import { tr } from '#core/localization/tr.ts';
import type { Service } from '#core/models/Service.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { navigateNamed } from '#core/navigation/navigation.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { AsyncView } from '#core/widgets/AsyncView.tsx';
import { Cards } from '#core/widgets/frames/Cards.tsx';
import { AsyncList } from '#core/widgets/lists/AsyncList.tsx';
import { EmptyListLoader } from '#core/widgets/lists/EmptyListLoader.tsx';
import { SwipeableRow } from '#core/widgets/lists/SwipeableRow.tsx';
import { UncompletedOrderItem } from '#core/widgets/orders/UncompletedOrderItem.tsx';
import { DynamicButtonScreen } from '#core/widgets/toggles/DynamicButtonScreen.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { AppNavigationBar } from '../../../bar/AppNavigationBar.tsx';
import { serviceOf } from '../serviceOf.ts';
import { MyOrderScreenProvider } from './MyOrderScreenProvider.ts';
import styles from './OrderScreen.module.css';
import { openUncompletedOrder } from './openUncompletedOrder.tsx';

/** The user's open and closed orders. */
export const OrderScreen = observer(function OrderScreen() {
  const myOrders = useStateObject(() => new MyOrderScreenProvider());
  return (
    <DynamicButtonScreen
      title={tr('app_nav_my_orders')}
      showBackButton={false}
      provider={myOrders.pages}
      labels={[tr('pending'), tr('completed')]}
      pages={[
        <UncompletedOrdersPage key="open" myOrders={myOrders} />,
        <CompletedOrdersPage key="over" myOrders={myOrders} />,
      ]}
      footer={<AppNavigationBar screen="my_orders" />}
    />
  );
});

interface PageProps {
  myOrders: MyOrderScreenProvider;
}

const UncompletedOrdersPage = observer(function UncompletedOrdersPage({ myOrders }: PageProps) {
  return (
    <Orders myOrders={myOrders} orders={myOrders.uncompletedOrders} empty={tr('no_uncompleted_orders')}>
      {(order) => (
        <Order
          key={order.id}
          order={order}
          myOrders={myOrders}
          onTap={(service) => openUncompletedOrder(order, service)}
        />
      )}
    </Orders>
  );
});

const CompletedOrdersPage = observer(function CompletedOrdersPage({ myOrders }: PageProps) {
  return (
    <Orders myOrders={myOrders} orders={myOrders.completedOrders} empty={tr('no_comploted_orders')}>
      {(order) => (
        <SwipeableRow
          key={order.id}
          className={styles.row}
          actions={[{ icon: 'states/bin', label: tr('delete'), onClick: () => askToHide(order, myOrders) }]}
        >
          <Order
            order={order}
            myOrders={myOrders}
            onTap={() => navigateNamed('/order_details_screen', { id: `${order.id}` })}
          />
        </SwipeableRow>
      )}
    </Orders>
  );
});

interface OrdersProps extends PageProps {
  orders: ServiceOrder[];
  empty: string;
  children: (order: ServiceOrder) => ReactElement;
}

const Orders = observer(function Orders({ myOrders, orders, empty, children }: OrdersProps) {
  return (
    <Cards>
      <AsyncView data={myOrders.services} loading={<EmptyListLoader />}>
        {() => (
          <AsyncList data={myOrders.orders} items={orders} emptyText={empty} loading={<EmptyListLoader />}>
            {children}
          </AsyncList>
        )}
      </AsyncView>
    </Cards>
  );
});

interface OrderProps extends PageProps {
  order: ServiceOrder;
  onTap: (service: Service) => void;
}

const Order = observer(function Order({ order, myOrders, onTap }: OrderProps) {
  const service = serviceOf(order.serviceCode, myOrders.services.value);
  return <UncompletedOrderItem serviceOrder={order} service={service} onTap={() => onTap(service)} />;
});

async function askToHide({ id }: ServiceOrder, myOrders: MyOrderScreenProvider): Promise<void> {
  const question = { title: tr('order_delete_question_message'), yes: tr('delete'), isDeletion: true };
  if (await FeedbackService.instance.confirm(question)) await myOrders.hideCompleteOrder(`${id}`);
}
