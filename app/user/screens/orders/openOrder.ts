// The roads on which people order something of a service provider.

import type { AppUser } from '#core/models/AppUser.ts';
import type { Service } from '#core/models/Service.ts';
import { ServiceOrder } from '#core/models/ServiceOrder.ts';
import type { Opened } from '#core/navigation/Entry.ts';
import { navigateNamed } from '#core/navigation/navigation.ts';
import type { GeoPoint } from '#wire/values.ts';

/** What the first screen of each road begins with. */
export interface OrderStart {
  parentService: Service;
  /** Where the person returns at the end, for `returnToTab`. */
  previousPage?: string | undefined;
  locationName?: string | undefined;
  locationPoint?: GeoPoint | undefined;
}

declare module '#core/navigation/routes.ts' {
  interface GivenTo {
    '/NewServiceOrderTypeScreen': OrderStart;
    '/NewCooperationOrderTypeScreen': OrderStart;
    '/NewNotarizationOrderTypeScreen': OrderStart;
    '/NewFundingOrderVirtualScreen': OrderStart;
    '/NewServiceOrderLocationScreen': ServiceOrder;
    '/nearest_offer_screen': ServiceOrder;
  }
}

export type OrderRoad =
  | '/NewServiceOrderTypeScreen'
  | '/NewCooperationOrderTypeScreen'
  | '/NewNotarizationOrderTypeScreen'
  | '/NewFundingOrderVirtualScreen';

export const openOrderRoad = (road: OrderRoad, start: OrderStart): Opened => navigateNamed(road, {}, start);

/** The second screen of a service's road, for an order without a choice of parts. */
export const openOrderLocation = (order: ServiceOrder): Opened =>
  navigateNamed('/NewServiceOrderLocationScreen', {}, order);

/** Opens what providers offer for an order. */
export const openOffers = (order: ServiceOrder): Opened =>
  navigateNamed('/nearest_offer_screen', { id: `${order.id}` }, order);

/** Of a service that needs no choice of parts. */
export const plainOrder = (service: Service, { uid }: AppUser): ServiceOrder =>
  new ServiceOrder({ orderType: 'service', userUID: uid, ...termsOf(service) });

/** What an order takes over from the service that it is for. */
export const termsOf = ({ code, isLocal, isCash, priceFrom }: Service) => ({
  serviceCode: code,
  isLocal,
  isCash,
  offerPrice: priceFrom,
});

/** Old services have a text in place of a number, which says nothing. */
export const priceTypeOf = ({ priceType, priceTypeValue }: Service) => ({
  priceType,
  priceTypeValue: Number(priceTypeValue) || undefined,
});
