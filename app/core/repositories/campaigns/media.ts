// The pictures, videos and thumbnails of an advertisement in the file store. A failed upload reaches the caller.

import { thumbnails } from '#platform/thumbnails.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { FirestoreService } from '../../services/FirestoreService.ts';
import { fileKind } from '../../services/fileKind.ts';
import { uploadAllTo, uploadTo, uploadVideosTo } from '../../services/uploads.ts';

const folderOf = (campaignId: string, advertiserUid: string) => `listings/${advertiserUid}/${campaignId}`;

export function uploadCampaignsImages(
  files: PickedFile[],
  campaignId: string,
  advertiserUid: string,
): Promise<string[]> {
  return uploadAllTo(`${folderOf(campaignId, advertiserUid)}/listings`, files);
}

export function uploadCampaignsVideos(
  files: PickedFile[],
  campaignId: string,
  advertiserUid: string,
): Promise<string[]> {
  return uploadVideosTo(folderOf(campaignId, advertiserUid), files);
}

/** Absent without a file, and for a video that this browser cannot decode. Fails for a picture that it cannot decode. */
export async function uploadCampaignThumbnail(
  file: PickedFile | undefined,
  campaignId: string,
  advertiserUid: string,
): Promise<string | undefined> {
  if (!file) return undefined;
  const thumbnail = await (fileKind(file) === 'picture' ? thumbnails.ofPicture(file) : thumbnails.ofVideo(file));
  return thumbnail && uploadTo(`${folderOf(campaignId, advertiserUid)}/listings`, thumbnail);
}

/** What stands for an advertisement without pictures. */
export function getDefaultImageUrl(): Promise<string | undefined> {
  return FirestoreService.instance.getDocumentSnapshot({
    path: 'app_links/campaign_default_image',
    builder: (map) => (typeof map?.url === 'string' ? map.url : undefined),
  });
}
