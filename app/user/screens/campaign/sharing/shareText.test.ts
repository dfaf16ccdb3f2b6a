import { afterEach, expect, test } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { preferences } from '#platform/preferences.ts';
import type { StoredMap } from '#wire/values.ts';
import { isFundingHidden, shareCaptions, unifiedNumber } from '../remoteValues.ts';
import { shareText } from './shareText.ts';

const setRemoteValues = (values: Record<string, string>) =>
  preferences.set('remote_values', { fetchedAt: Date.now(), values });
afterEach(() => preferences.set('remote_values', undefined));

const place = { category_en: 'Villa', district_en: 'Al Narjis', region_en: 'Riyadh', category_ar: 'فيلا' };

test.each<[string, string, StoredMap, string]>([
  [
    'tags, captions, place and link on separate lines',
    '{"captions":["One, two","[Three]"],"hashTags":["#a","#b"]}',
    place,
    '#a\n#b\nOne, two\n[Three]\nVilla Al Narjis , Riyadh\nlink',
  ],
  [
    'values that are not lists of texts are left out',
    '{"captions":null,"hashTags":[1,"#b"]}',
    place,
    '#b\nVilla Al Narjis , Riyadh\nlink',
  ],
  ['invalid captions do not affect the other lines', '{"captions":', { region_en: 'Riyadh' }, 'Riyadh\nlink'],
  [
    'a region that shares its name with a city is called a region',
    'null',
    { district_en: 'Ar Rawdah', city_en: 'Jeddah', region_en: 'Mecca' },
    'Ar Rawdah , Mecca Region\nlink',
  ],
  ['only the link, if there is nothing else', 'null', {}, 'link'],
])('shared text: %s', (_, captions, searchData, text) => {
  setRemoteValues({ social_share_caption_en: captions });
  expect(shareText(new Campaign({ searchData }), 'en', shareCaptions('en'), 'link')).toBe(text);
});

test('funding is hidden unless `appleHide` is false, and a common number is used only if it is active', () => {
  const hidden = ['false', '"false"', 'true', '', 'no json'].map((appleHide) => {
    setRemoteValues({ appleHide });
    return isFundingHidden();
  });
  expect(hidden).toEqual([false, false, true, true, true]);

  setRemoteValues({
    unified_number_is_active_rent: 'true',
    unified_number_is_active_sale: 'false',
    unified_number: '+966110000000',
  });
  expect([unifiedNumber('rent'), unifiedNumber('sale')]).toEqual(['+966110000000', undefined]);
  setRemoteValues({ unified_number_is_active_rent: 'true' });
  expect(unifiedNumber('rent')).toBeUndefined();
});
