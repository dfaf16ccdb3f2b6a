// The pictures, videos and thumbnails of an advertisement in the file store. A failed upload reaches the caller.

import { thumbnails } from '#platform/thumbnails.ts';
import type { Campaign } from '../../models/Campaign.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { FirestoreService } from '../../services/FirestoreService.ts';
import { fileKind } from '../../services/fileKind.ts';
import { uploadAllTo, uploadInTurn, uploadLastTo, uploadTo, uploadVideoTo } from '../../services/uploads.ts';

/** Both ids must be known: each advertiser writes to their own folder alone. */
function folderOf({ id, advertiserUID }: Campaign): string {
  if (!id || !advertiserUID) throw new TypeError('An advertisement without an advertiser has no folder.');
  return `listings/${advertiserUID}/${id}`;
}

export function uploadCampaignsImages(files: PickedFile[], campaign: Campaign): Promise<string[]> {
  return uploadAllTo(`${folderOf(campaign)}/listings`, files);
}

export function uploadCampaignsVideos(files: PickedFile[], campaign: Campaign): Promise<string[]> {
  return uploadInTurn(folderOf(campaign), files, uploadVideoTo);
}

/** Absent without a file, and for a video that this browser cannot decode. Fails for a picture that it cannot decode. */
export async function uploadCampaignThumbnail(
  file: PickedFile | undefined,
  campaign: Campaign,
): Promise<string | undefined> {
  if (!file) return undefined;
  const thumbnail = await (fileKind(file) === 'picture' ? thumbnails.ofPicture(file) : thumbnails.ofVideo(file));
  return thumbnail && uploadTo(`${folderOf(campaign)}/listings`, thumbnail);
}

/** The title deed's picture, which only the advertiser and the platform see. Of several, the last one counts. */
export function uploadBuildingVerificationImage(
  files: PickedFile[],
  campaignId: string,
  advertiserUid: string,
): Promise<string | undefined> {
  return uploadLastTo(`users/${advertiserUid}/campaigns/${campaignId}/building_verification`, files);
}

/** What stands for an advertisement without pictures. */
export function getDefaultImageUrl(): Promise<string | undefined> {
  return FirestoreService.instance.getDocumentSnapshot({
    path: 'app_links/campaign_default_image',
    builder: (map) => (typeof map?.url === 'string' ? map.url : undefined),
  });
}
