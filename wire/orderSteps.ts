/** Status of an order. Its index in this list is stored too. */
export const OrderStatus = [
  'draft',
  'cancelled_by_user',
  'provider_approved',
  'started',
  'finished',
  'completed',
] as const;
export type OrderStatus = (typeof OrderStatus)[number];

export const numberOf = (status: unknown): number => OrderStatus.indexOf(status as OrderStatus);

/** The fields in which an order stores its status. */
export const atStep = (status: OrderStatus) => ({ order_status: status, order_status_number: numberOf(status) });

/** A provider has accepted the order. */
export const underWay: OrderStatus[] = ['provider_approved', 'started'];
/** Neither cancelled nor finished. */
export const stillOpen: OrderStatus[] = ['draft', ...underWay];
export const done: OrderStatus[] = ['finished', 'completed'];
export const isDone = (status: unknown): boolean => done.includes(status as OrderStatus);
