// What follows the choice of a place: the details, then the wait for a provider.

import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import type { Opened } from '#core/navigation/Entry.ts';
import { navigateRemoveUntil, navigateTo } from '#core/navigation/navigation.ts';
import type { RouteName } from '#core/navigation/routes.ts';
import { NewServiceOrderDetailsScreen } from './NewServiceOrderDetailsScreen.tsx';
import { NewServiceOrderWaitingProvidersScreen } from './NewServiceOrderWaitingProvidersScreen.tsx';

export const openDetails = (order: ServiceOrder) =>
  navigateTo((details) => <NewServiceOrderDetailsScreen order={order} onSent={() => openWaiting(order, details)} />);

const earlierSteps: (RouteName | undefined)[] = ['/NewServiceOrderTypeScreen', '/NewServiceOrderLocationScreen'];

/** In place of all steps, so that nobody comes back to the form of an order that is sent. */
const openWaiting = (order: ServiceOrder, details: Opened) =>
  navigateRemoveUntil(
    <NewServiceOrderWaitingProvidersScreen order={order} />,
    (entry) => entry !== details && !earlierSteps.includes(entry.name),
    // Should the phone throw the page away while they wait.
    { address: '/OrderScreen' },
  );
