// Photography and valuation: people order them without choosing a part. The first provider who accepts mostly has the order.

export const photographyCode = '1000';
export const valuationCode = '576';

interface Order {
  serviceCode?: unknown;
  hasLostProvider?: unknown;
  highestPrice?: unknown;
}

/**
 * Whether whoever waits for the first offer on the order takes it without a question. People choose themselves where nobody
 * has told them what it costs at most, and after a provider has stepped back: the next offer, also by the same provider, can
 * be dearer.
 */
export const isTakenAtOnce = ({ serviceCode, hasLostProvider, highestPrice }: Order) =>
  !hasLostProvider && Boolean(highestPrice) && [photographyCode, valuationCode].includes(`${serviceCode}`);
