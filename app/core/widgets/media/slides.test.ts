import { expect, test } from 'vitest';
import { type SlideSources, slidesOf } from './slides.ts';

const photo = new File([], 'photo.jpg');

test.each<[string, SlideSources, unknown[]]>([
  [
    'files come first, then pictures, then videos',
    { imageUrls: ['a'], movieUrls: ['b'], localFiles: [photo] },
    [photo, 'a', 'b'],
  ],
  ['without a list of files there is no default picture', {}, []],
  ['an empty list of files shows the default picture', { localFiles: [] }, ['default']],
  [
    'an empty list of files shows no default picture next to other pictures',
    { localFiles: [], imageUrls: ['a', 'c'] },
    ['a', 'c'],
  ],
])('%s', (_, sources, shown) => {
  expect(slidesOf(sources, 'default').map((slide) => ('file' in slide ? slide.file : slide.url))).toEqual(shown);
});

test('without a default picture there is no slide', () => {
  expect(slidesOf({ localFiles: [] }, undefined)).toEqual([]);
});
