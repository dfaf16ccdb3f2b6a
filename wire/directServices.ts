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
 * Whether the first offer for an order is accepted automatically. Users choose an offer themselves if they were not
 * shown a maximum price, or if a provider has withdrawn, because the next offer can be more expensive.
 */
export const isAcceptedAutomatically = ({ serviceCode, hasLostProvider, highestPrice }: Order) =>
  !hasLostProvider && Boolean(highestPrice) && [photographyCode, valuationCode].includes(`${serviceCode}`);
