// Photography and valuation are ordered as a whole, without choosing a sub-service. Usually the first provider who
// accepts gets the order.

export const photographyCode = '1000';
export const valuationCode = '576';

interface Order {
  serviceCode?: unknown;
  hasLostProvider?: unknown;
  highestPrice?: unknown;
}

/**
 * Whether the app accepts the first offer for an order automatically. It does so only for photography and valuation,
 * and only if the customer was shown a maximum price. After a provider has withdrawn, the customer chooses the next
 * offer, because it can cost more than the first one.
 */
export const isAcceptedAutomatically = ({ serviceCode, hasLostProvider, highestPrice }: Order) =>
  !hasLostProvider && Boolean(highestPrice) && [photographyCode, valuationCode].includes(`${serviceCode}`);
