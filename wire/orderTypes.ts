/** Types of orders. Each has its own form. */
export const OrderType = ['service', 'cooperation', 'notarization', 'funding'] as const;
export type OrderType = (typeof OrderType)[number];
