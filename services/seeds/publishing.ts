import type { Seed } from './Seed.ts';

export const publishing: Seed = {
  name: 'publishing',
  documents: async ({ picture }) => ({
    'app_links/campaign_default_image': { url: await picture('campaign-default.png') },
    // `commission` is a fraction of the price. `special` is the fee for featuring, in riyals.
    'configurations/campaign_settings': { commission: 0.025, special: 150 },
  }),
};
