// What the page of a campaign shows of the form that it was filled in through.

import type { Attributes, AttributeTypeInDetails } from '#core/models/Attributes.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { Pages } from '#core/models/Pages.ts';
import type { Media } from '../frame/CampaignMedia.tsx';

/** What else a form can name, such as the advertiser's options, has its own place on every page. */
const rows = new Set<AttributeTypeInDetails>([
  'Text',
  'Phone',
  'Required Text',
  'CheckText',
  'CheckBox',
  'Coverage',
  'Header',
  'Select_Images',
]);

const isMedia = ({ attributeTypeInDetails }: Attributes) => attributeTypeInDetails === 'Select_Images';

/** All that the form asks for, in the order of the page. */
const fieldsOf = ({ pages }: Campaign): Attributes[] =>
  pages
    .flatMap(({ attributes }) => attributes)
    .toSorted((one, other) => (one.arrangeOfItemInDetails ?? 0) - (other.arrangeOfItemInDetails ?? 0));

/** The pictures at the top of the page, which are those of the first media field. */
export function topMedia(campaign: Campaign): Media {
  const field = campaign.isNew ? fieldsOf(campaign).find(isMedia) : undefined;
  if (!field) return campaign;
  if (hasFiles(field)) return mediaIn(field);
  const { thumbnailURL, isDefaultImage } = campaign;
  return { imagesURLs: thumbnailURL ? [thumbnailURL] : [], videoURLs: [], isDefaultImage, pickedFiles: [] };
}

export const mediaIn = (field: Attributes): Media => ({
  imagesURLs: field.urlsOf('IMAGE'),
  videoURLs: field.urlsOf('VIDEO'),
  isDefaultImage: false,
  pickedFiles: field.pickedFiles,
});

/** One below the other. The price and the first pictures stand at the top of the page already. */
export function rowsOf(campaign: Campaign): Attributes[] {
  const fields = fieldsOf(campaign);
  const onTop = fields.find(isMedia);
  return fields.filter((field) => field !== onTop && field.parameterKey !== 'price' && isRow(field));
}

function isRow(field: Attributes): boolean {
  const { attributeTypeInDetails, isHiddenInDetails, isRequired, answer } = field;
  if (!rows.has(attributeTypeInDetails)) return false;
  if (attributeTypeInDetails === 'Header') return isHiddenInDetails === false;
  if (isMedia(field) ? !hasFiles(field) : !answer) return false;
  return !(isHiddenInDetails ?? (!isRequired && ['false', '0'].includes(answer?.ar ?? '')));
}

const hasFiles = ({ urlFiles, pickedFiles }: Attributes) => urlFiles.length + pickedFiles.length > 0;

export interface FormSection {
  heading: Attributes | undefined;
  rows: Attributes[];
}

/**
 * A heading begins a section, and so does another page of the form; long texts and pictures have one each. A heading above
 * nothing is left out.
 */
export function sectionsOf(campaign: Campaign): FormSection[] {
  const sections: FormSection[] = [];
  let open: FormSection | undefined;
  let former: Pages | undefined;
  const begin = (heading?: Attributes, ...its: Attributes[]) => {
    const section = { heading, rows: its };
    sections.push(section);
    return section;
  };
  for (const row of rowsOf(campaign)) {
    const { attributeTypeInDetails: type } = row;
    const page = campaign.pages.find(({ attributes }) => attributes.includes(row));
    if (page !== former) open = undefined;
    former = page;
    if (type === 'Header') open = begin(row);
    else if (type === 'Required Text' || isMedia(row)) {
      begin(row, row);
      open = undefined;
    } else {
      open ??= begin();
      open.rows.push(row);
    }
  }
  return sections.filter((section) => section.rows.length > 0);
}
