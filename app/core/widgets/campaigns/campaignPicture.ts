import type { Campaign } from '../../models/Campaign.ts';

/**
 * URL of the picture that lists show for an advertisement. Undefined if the advertisement has no picture of its own.
 */
export function campaignPicture(campaign: Campaign, defaultPicture: string | undefined): string | undefined {
  const { thumbnailURL, imagesURLs = [], hasThumbnail, isNew } = campaign;
  const isDefault = defaultPicture !== undefined && thumbnailURL === defaultPicture;
  if (isDefault || imagesURLs.length === 0) return undefined;
  return (isNew && !hasThumbnail ? pictureOfForm(campaign) : undefined) ?? imagesURLs[0];
}

/** An advertisement's form can have pictures on several pages. Returns the first picture of the last such page. */
function pictureOfForm({ pages }: Campaign): string | undefined {
  return pages
    .map(({ attributes }) => attributes.find(({ attributeType }) => attributeType === 'Select_Images'))
    .findLast((attribute) => attribute?.urlFiles.length)?.urlFiles[0]?.url;
}
