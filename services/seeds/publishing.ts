// What publishing an advertisement goes by.

import type { Seed } from './Seed.ts';

export const publishing: Seed = {
  name: 'publishing',
  documents: async ({ picture }) => ({
    'app_links/campaign_default_image': { url: await picture('campaign-default.png') },
    // The commission is a part of the price, the fee for being featured an amount.
    'configurations/campaign_settings': { commission: 0.025, special: 150 },
  }),
};
