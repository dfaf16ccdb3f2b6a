// The last steps of a service order, after the choice of a location: the details and the wait for a provider.

import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import type { EntryHandle } from '#core/navigation/Entry.ts';
import { navigateRemoveUntil, navigateTo } from '#core/navigation/navigation.ts';
import type { RouteName } from '#core/navigation/routes.ts';
import { NewServiceOrderDetailsScreen } from './NewServiceOrderDetailsScreen.tsx';
import { NewServiceOrderWaitingProvidersScreen } from './NewServiceOrderWaitingProvidersScreen.tsx';

export const openDetails = (order: ServiceOrder) =>
  navigateTo((details) => <NewServiceOrderDetailsScreen order={order} onSent={() => openWaiting(order, details)} />);

const earlierSteps: (RouteName | undefined)[] = ['/NewServiceOrderTypeScreen', '/NewServiceOrderLocationScreen'];

/** Replaces all steps of the flow, so that the user can't go back to the form of an order that is already submitted. */
const openWaiting = (order: ServiceOrder, details: EntryHandle) =>
  navigateRemoveUntil(
    <NewServiceOrderWaitingProvidersScreen order={order} />,
    (entry) => entry !== details && !earlierSteps.includes(entry.name),
    // If the browser discards the tab while the user waits for offers, the app reopens at this address.
    { address: '/OrderScreen' },
  );
