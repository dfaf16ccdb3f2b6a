import { expect, test } from 'vitest';
import { GeoPoint } from '#wire/values.ts';
import type { MapMarker } from './mapTypes.ts';
import { selectUncoveredMarkers } from './selectUncoveredMarkers.ts';

const picture = { key: 'price', width: 60, height: 30, draw: () => {} };

/** A marker that is `right` CSS pixels east of longitude 46 at zoom 10. */
const at = (right: number): MapMarker => ({
  id: `${right}`,
  position: new GeoPoint(24.7, 46 + (right * 360) / (512 * 2 ** 10)),
  picture,
});

test('keeps the topmost of overlapping markers and shows the others at higher zoom levels', () => {
  const markers = [at(0), at(90), at(12), at(48)];
  const shownAt = (zoom: number) => [...selectUncoveredMarkers(markers, zoom)].map(({ id }) => id);
  expect(shownAt(10)).toEqual(['48', '12', '90']);
  expect(shownAt(9)).toEqual(['48']);
  expect(shownAt(13)).toEqual(['48', '12', '90', '0']);
});
