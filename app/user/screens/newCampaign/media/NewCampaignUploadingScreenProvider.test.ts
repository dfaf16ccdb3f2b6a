import { expect, test, vi } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { chooseMedia } from '#core/screens/media/chooseMedia.tsx';
import { NewCampaignUploadingScreenProvider } from './NewCampaignUploadingScreenProvider.ts';

vi.mock('#core/screens/media/chooseMedia.tsx', () => ({ chooseMedia: vi.fn() }));

test.each([
  ['on the way of a new advertisement', false, ['front.jpg', 'tour.mp4']],
  ['where only the photos are edited', true, []],
])('a video that is ready after somebody went back, %s', async (_, isEdit, kept) => {
  for (const name of ['front.jpg', 'tour.mp4']) vi.mocked(chooseMedia).mockResolvedValueOnce([new File([], name)]);
  const campaign = new Campaign();
  const step = new NewCampaignUploadingScreenProvider(campaign, isEdit);
  await step.selectFiles();
  const videoComes = step.selectFiles();
  if (!isEdit) step.write();
  step.dispose();
  await videoComes;
  expect(campaign.pickedFiles.map(({ name }) => name)).toEqual(kept);
});
