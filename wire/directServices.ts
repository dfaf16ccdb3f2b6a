// Photography and valuation: services that are ordered directly, without choosing a sub-service.

export const photographyCode = '1000';
export const valuationCode = '576';

interface Order {
  serviceCode?: unknown;
  hasLostProvider?: unknown;
  highestPrice?: unknown;
}

/**
 * Whether the first offer for a photography or valuation order is accepted automatically. If the order has no maximum
 * price or a provider has withdrawn, the customer chooses an offer, because it may cost more than expected.
 */
export const isAcceptedAutomatically = ({ serviceCode, hasLostProvider, highestPrice }: Order) =>
  !hasLostProvider && Boolean(highestPrice) && [photographyCode, valuationCode].includes(`${serviceCode}`);
