// Photography and valuation: people order them without choosing a part, and the first provider who accepts has the order.

export const photographyCode = '1000';
export const valuationCode = '576';

interface Order {
  serviceCode?: unknown;
  hasLostProvider?: unknown;
}

/**
 * Whether whoever waits for the first offer on the order takes it without a question. After a provider has stepped back
 * people choose themselves: the next offer, also by the same provider, can be dearer.
 */
export const isTakenAtOnce = ({ serviceCode, hasLostProvider }: Order) =>
  !hasLostProvider && [photographyCode, valuationCode].includes(`${serviceCode}`);
