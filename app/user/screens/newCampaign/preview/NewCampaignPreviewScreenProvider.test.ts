import { expect, test } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { servicesForTests } from '#testing/services.ts';
import { NewCampaignPreviewScreenProvider } from './NewCampaignPreviewScreenProvider.ts';

await servicesForTests();

test('the preview hides answers that the new category does not ask for, but the advertisement keeps them', async () => {
  const moreDetails = { car_garage: true, elevator: true };
  const campaign = new Campaign({ categoryCode: 'cat_1', moreDetails });
  const { preview } = new NewCampaignPreviewScreenProvider(campaign);
  await preview.start();
  expect(preview.value?.campaign.moreDetails).toMatchObject({ car_garage: false, elevator: true });
  expect(campaign.moreDetails).toEqual(moreDetails);
});
