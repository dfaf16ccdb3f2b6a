/** Do not reorder this list, because orders also store the index of their status. */
export const OrderStatus = [
  'draft',
  'cancelled_by_user',
  'provider_approved',
  'started',
  'finished',
  'completed',
] as const;
export type OrderStatus = (typeof OrderStatus)[number];

export const statusIndex = (status: unknown): number => OrderStatus.indexOf(status as OrderStatus);

/** The fields in which an order stores its status. */
export const statusFields = (status: OrderStatus) => ({
  order_status: status,
  order_status_number: statusIndex(status),
});

/** Statuses of orders that a provider has accepted but not finished. */
export const inProgressStatuses: OrderStatus[] = ['provider_approved', 'started'];
/** Statuses of orders that are neither cancelled nor finished. */
export const openStatuses: OrderStatus[] = ['draft', ...inProgressStatuses];
export const finishedStatuses: OrderStatus[] = ['finished', 'completed'];
export const isFinished = (status: unknown): boolean => finishedStatuses.includes(status as OrderStatus);
