import type { Campaign } from '../../models/Campaign.ts';

/** URL of the picture that lists show for an advertisement. Undefined if it has none, or only `defaultPicture`. */
export function campaignPicture(campaign: Campaign, defaultPicture: string | undefined): string | undefined {
  const { thumbnailURL, imagesURLs = [], hasThumbnail, isNew } = campaign;
  const isDefault = defaultPicture !== undefined && thumbnailURL === defaultPicture;
  if (isDefault || imagesURLs.length === 0) return undefined;
  return (isNew && !hasThumbnail ? pictureOfForm(campaign) : undefined) ?? imagesURLs[0];
}

/** The first picture of the last form page that has pictures. */
function pictureOfForm({ pages }: Campaign): string | undefined {
  return pages
    .map(({ attributes }) => attributes.find(({ attributeType }) => attributeType === 'Select_Images'))
    .findLast((attribute) => attribute?.urlFiles.length)?.urlFiles[0]?.url;
}
