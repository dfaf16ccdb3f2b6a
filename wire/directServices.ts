// Photography and valuation: services that are ordered directly, without choosing a sub-service.

export const photographyCode = '1000';
export const valuationCode = '576';

interface Order {
  serviceCode?: unknown;
  hasLostProvider?: unknown;
  highestPrice?: unknown;
}

/** Whether the app accepts the first offer for an order without asking the customer. */
export const isAcceptedAutomatically = ({ serviceCode, hasLostProvider, highestPrice }: Order) =>
  !hasLostProvider && Boolean(highestPrice) && [photographyCode, valuationCode].includes(`${serviceCode}`);
