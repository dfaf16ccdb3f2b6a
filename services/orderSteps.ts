// The steps that an order takes.

/** The number of each is stored beside it. */
const steps = ['draft', 'cancelled_by_user', 'provider_approved', 'started', 'finished', 'completed'] as const;
export type OrderStep = (typeof steps)[number];

export const numberOf = (step: unknown): number => steps.indexOf(step as OrderStep);

/** What an order stores of it. */
export const atStep = (step: OrderStep) => ({ order_status: step, order_status_number: numberOf(step) });

/** A provider has the order. */
export const underWay: OrderStep[] = ['provider_approved', 'started'];
export const done: OrderStep[] = ['finished', 'completed'];
