/** The kinds of order. Each has a form of its own. */
export const OrderType = ['service', 'cooperation', 'notarization', 'funding'] as const;
export type OrderType = (typeof OrderType)[number];
