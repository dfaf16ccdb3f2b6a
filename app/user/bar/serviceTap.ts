import type { AppUser } from '#core/models/AppUser.ts';
import type { Service } from '#core/models/Service.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { photographyCode, valuationCode } from '#core/repositories/ServicesRepo.ts';
import type { OrderRoad } from '../screens/orders/openOrder.ts';
import { plainOrder, priceTypeOf } from '../screens/orders/openOrder.ts';

const firstScreens = {
  service: '/NewServiceOrderTypeScreen',
  cooperation: '/NewCooperationOrderTypeScreen',
  notarization: '/NewNotarizationOrderTypeScreen',
  funding: '/NewFundingOrderVirtualScreen',
} as const satisfies Record<string, OrderRoad>;

export type ServiceTap =
  /** The first screen of the service's own road, which asks for an account by itself. */
  | { leadsTo: 'screen'; name: OrderRoad }
  /** An order without a choice of parts begins with its place. */
  | { leadsTo: 'location'; order: ServiceOrder }
  | { leadsTo: 'signIn' | 'limit' | 'nothing' };

/** What a tap on a service of the menu leads to. Only orders of general services are limited. */
export function serviceTap(service: Service, user: AppUser | undefined, maxNumOrders: number): ServiceTap {
  const { code, orderType } = service;
  if (code === photographyCode)
    return user ? { leadsTo: 'location', order: plainOrder(service, user) } : { leadsTo: 'signIn' };
  if (!orderType) return { leadsTo: 'nothing' };
  if (orderType !== 'service') return { leadsTo: 'screen', name: firstScreens[orderType] };

  if (!user) return { leadsTo: 'signIn' };
  if ((user.maxUserOrderCount ?? 0) >= maxNumOrders) return { leadsTo: 'limit' };
  if (code !== valuationCode) return { leadsTo: 'screen', name: firstScreens.service };
  return { leadsTo: 'location', order: plainOrder(service, user).copy(priceTypeOf(service)) };
}
