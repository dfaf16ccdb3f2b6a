// The pictures, videos and thumbnails of an advertisement in the file store. A failed upload reaches the caller.

import { download } from '#platform/fileCopies.ts';
import { thumbnails } from '#platform/thumbnails.ts';
import { fileKind } from '../../data/fileKind.ts';
import type { Progress } from '../../data/progress.ts';
import { uploadAllTo, uploadInTurn, uploadLastTo, uploadTo, uploadVideoTo } from '../../data/uploads.ts';
import type { Campaign } from '../../models/Campaign.ts';
import type { PickedFile } from '../../models/PickedFile.ts';

/** Both ids must be known: each advertiser writes to their own folder alone. */
function folderOf({ id, advertiserUID }: Campaign): string {
  if (!id || !advertiserUID) throw new TypeError('An advertisement without an advertiser has no folder.');
  return `listings/${advertiserUID}/${id}`;
}

export function uploadCampaignsImages(files: PickedFile[], campaign: Campaign, progress?: Progress): Promise<string[]> {
  return uploadAllTo(`${folderOf(campaign)}/listings`, files, progress);
}

export function uploadCampaignsVideos(files: PickedFile[], campaign: Campaign, progress?: Progress): Promise<string[]> {
  return uploadInTurn(folderOf(campaign), files, progress, uploadVideoTo);
}

/** The thumbnails of picked files. A second try takes the same one, which may be uploaded already. */
const made = new WeakMap<PickedFile, Blob>();

const makeThumbnail = (file: PickedFile) =>
  fileKind(file) === 'picture' ? thumbnails.ofPicture(file) : thumbnails.ofVideo(file);

/** Absent without a file, and for a video that this browser cannot decode. Fails for a picture that it cannot decode. */
export async function uploadCampaignThumbnail(
  file: PickedFile | undefined,
  campaign: Campaign,
): Promise<string | undefined> {
  if (!file) return undefined;
  const thumbnail = made.get(file) ?? (await makeThumbnail(file));
  if (thumbnail) made.set(file, thumbnail);
  return thumbnail && uploadTo(`${folderOf(campaign)}/listings`, thumbnail);
}

/** Of the first picture that is stored already; the picture itself where this browser cannot fetch or draw it. */
export async function thumbnailOfStored(campaign: Campaign): Promise<string | undefined> {
  const [first] = campaign.imagesURLs ?? [];
  if (!first) return undefined;
  const picture = await download(first).catch(() => undefined);
  const thumbnail = picture && (await thumbnails.ofPicture(picture).catch(() => undefined));
  return thumbnail ? uploadTo(`${folderOf(campaign)}/listings`, thumbnail) : first;
}

/** The title deed's picture, which only the advertiser and the platform see. Of several, the last one counts. */
export function uploadBuildingVerificationImage(
  files: PickedFile[],
  campaignId: string,
  advertiserUid: string,
  progress?: Progress,
): Promise<string | undefined> {
  return uploadLastTo(`users/${advertiserUid}/campaigns/${campaignId}/building_verification`, files, progress);
}
