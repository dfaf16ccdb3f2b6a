// Uploads the pictures, videos and thumbnails of an advertisement. Errors are passed on to the caller.

import { download } from '#platform/fileCopies.ts';
import { thumbnails } from '#platform/thumbnails.ts';
import { fileKind } from '../../data/fileKind.ts';
import type { OnProgress } from '../../data/progress.ts';
import { uploadAllTo, uploadSequentially, uploadSingleTo, uploadTo, uploadVideoTo } from '../../data/uploads.ts';
import type { Campaign } from '../../models/Campaign.ts';
import type { PickedFile } from '../../models/PickedFile.ts';

/** The path contains the advertiser's uid, because users can only upload to their own folders. */
function folderOf({ id, advertiserUID }: Campaign): string {
  if (!id || !advertiserUID) throw new TypeError('An advertisement without an advertiser has no folder.');
  return `listings/${advertiserUID}/${id}`;
}

export function uploadCampaignsImages(
  files: PickedFile[],
  campaign: Campaign,
  progress?: OnProgress,
): Promise<string[]> {
  return uploadAllTo(`${folderOf(campaign)}/listings`, files, progress);
}

export function uploadCampaignsVideos(
  files: PickedFile[],
  campaign: Campaign,
  progress?: OnProgress,
): Promise<string[]> {
  return uploadSequentially(folderOf(campaign), files, progress, uploadVideoTo);
}

/** Thumbnails by picked file. A retry must pass the same blob to `uploadTo`, which then does not upload it again. */
const thumbnailsByFile = new WeakMap<PickedFile, Blob>();

const makeThumbnail = (file: PickedFile) =>
  fileKind(file) === 'picture' ? thumbnails.ofPicture(file) : thumbnails.ofVideo(file);

/**
 * Creates and uploads the thumbnail of a picture or video. If the browser cannot decode the file, throws for a picture,
 * but returns undefined for a video.
 */
export async function uploadCampaignThumbnail(
  file: PickedFile | undefined,
  campaign: Campaign,
): Promise<string | undefined> {
  if (!file) return undefined;
  const thumbnail = thumbnailsByFile.get(file) ?? (await makeThumbnail(file));
  if (thumbnail) thumbnailsByFile.set(file, thumbnail);
  return thumbnail && uploadTo(`${folderOf(campaign)}/listings`, thumbnail);
}

/**
 * Creates a thumbnail of the first stored picture and returns its URL. If the browser cannot load or draw the picture,
 * returns the URL of the picture itself.
 */
export async function thumbnailOfStored(campaign: Campaign): Promise<string | undefined> {
  const [first] = campaign.imagesURLs ?? [];
  if (!first) return undefined;
  const picture = await download(first).catch(() => undefined);
  const thumbnail = picture && (await thumbnails.ofPicture(picture).catch(() => undefined));
  return thumbnail ? uploadTo(`${folderOf(campaign)}/listings`, thumbnail) : first;
}

/**
 * Uploads the photo of the title deed, if there is one, and returns its URL. Only the advertiser and administrators can
 * see the photo.
 */
export function uploadBuildingVerificationImage(
  files: PickedFile[],
  campaignId: string,
  advertiserUid: string,
  progress?: OnProgress,
): Promise<string | undefined> {
  return uploadSingleTo(`users/${advertiserUid}/campaigns/${campaignId}/building_verification`, files, progress);
}
