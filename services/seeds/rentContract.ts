import type { Seed } from './Seed.ts';

/** The price of having a rent contract notarized, in riyals. */
export const rentContract: Seed = {
  name: 'rentContract',
  documents: async () => ({ 'configurations/rent_contract': { residential: 249, commercial: 449 } }),
};
