import { expect, test, vi } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { chooseMedia } from '#core/screens/media/chooseMedia.tsx';
import { NewCampaignUploadingScreenProvider } from './NewCampaignUploadingScreenProvider.ts';

vi.mock('#core/screens/media/chooseMedia.tsx', () => ({ chooseMedia: vi.fn() }));

const video = () => new File([], 'tour.mp4');

test('a video that is still compressing when the user leaves the step is added once it is ready', async () => {
  let finish = (_: File) => {};
  vi.mocked(chooseMedia).mockImplementationOnce(
    async ({ work }) => [await work?.run(() => new Promise<File>((resolve) => (finish = resolve)))] as File[],
  );
  const campaign = new Campaign();
  const selection = new NewCampaignUploadingScreenProvider(campaign).selectFiles();
  const reopened = new NewCampaignUploadingScreenProvider(campaign);
  expect(reopened.isPreparing).toBe(true);
  finish(video());
  await selection;
  expect([reopened.isPreparing, reopened.files]).toEqual([false, [expect.objectContaining({ name: 'tour.mp4' })]]);
});

test('picked files change at once, but uploaded pictures are removed only when the step is finished', async () => {
  vi.mocked(chooseMedia).mockResolvedValueOnce([new File([], 'front.jpg'), video()]);
  const campaign = new Campaign({ id: 'one', imagesURLs: ['garden.jpg', 'door.jpg'] });
  const step = new NewCampaignUploadingScreenProvider(campaign);
  await step.selectFiles();
  step.remove({ kind: 'file', index: 0 });
  step.remove({ kind: 'image', index: 0 });
  expect(campaign.imagesURLs).toEqual(['garden.jpg', 'door.jpg']);
  expect(campaign.pickedFiles.map(({ name }) => name)).toEqual(['tour.mp4']);
  step.restore();
  expect(step.imageUrls).toEqual(['garden.jpg', 'door.jpg']);
  step.remove({ kind: 'image', index: 0 });
  step.write();
  expect(campaign.imagesURLs).toEqual(['door.jpg']);
});
