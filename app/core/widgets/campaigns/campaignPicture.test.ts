import { expect, test } from 'vitest';
import { Attributes } from '../../models/Attributes.ts';
import { Campaign } from '../../models/Campaign.ts';
import { Pages } from '../../models/Pages.ts';
import { UrlFile } from '../../models/UrlFile.ts';
import { campaignPicture } from './campaignPicture.ts';

const page = (...urls: string[]) =>
  new Pages({
    attributes: [
      new Attributes({ attributeType: 'Switch' }),
      new Attributes({ attributeType: 'Select_Images', urlFiles: urls.map((url) => new UrlFile({ url })) }),
    ],
  });
const form = { isNew: true, pages: [page('p1'), page(), page('p3', 'p4'), page()] };

test.each<[string, Partial<Campaign>, string | undefined]>([
  ['its first picture', { imagesURLs: ['a', 'b'] }, 'a'],
  ['no picture if it has none', { imagesURLs: [] }, undefined],
  ['no picture if only the default picture is stored', { imagesURLs: ['default'], thumbnailURL: 'default' }, undefined],
  ['the first picture of the last form page with pictures', { ...form, imagesURLs: ['a'] }, 'p3'],
  ['its first picture if its form has none', { isNew: true, pages: [page()], imagesURLs: ['a'] }, 'a'],
  ['its first picture if it has a thumbnail', { ...form, hasThumbnail: true, imagesURLs: ['a'] }, 'a'],
  ['no picture if it has none, even if its form has some', { ...form, imagesURLs: [] }, undefined],
])('an advertisement shows %s', (_what, campaign, picture) => {
  expect(campaignPicture(new Campaign(campaign), 'default')).toBe(picture);
});

test('an advertisement without a thumbnail shows its own picture even if the default picture is unknown', () => {
  expect(campaignPicture(new Campaign({ imagesURLs: ['a'], thumbnailURL: undefined }), undefined)).toBe('a');
});
