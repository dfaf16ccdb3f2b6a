import { expect, test } from 'vitest';
import { GeoPoint } from '#wire/values.ts';
import { type LoadBlockers, type LoadInputs, shouldLoad } from './shouldLoad.ts';

const at = (latitude: number, zoom = 10) => ({ target: new GeoPoint(latitude, 46), zoom });
const closedArea = [new GeoPoint(24, 46), new GeoPoint(25, 46), new GeoPoint(24, 47)];
const seen: LoadInputs = { query: {}, reloadCount: 0, camera: at(24) };
const drawn = { ...seen, closedArea };

test.each<[cause: string, now: LoadInputs, last: LoadInputs | undefined, starts: boolean]>([
  ['at the start', seen, undefined, true],
  ['before the map is ready', { ...seen, camera: undefined }, undefined, false],
  ['another place', { ...seen, camera: at(25) }, seen, true],
  ['another zoom', { ...seen, camera: at(24, 11) }, seen, true],
  ['a resized map', { ...seen, camera: at(24 + 1e-9) }, seen, false],
  ['another query', { ...seen, query: {} }, seen, true],
  ['a return to the map', { ...seen, reloadCount: 1 }, seen, true],
  ['a drawn area', drawn, seen, true],
  ['a removed area', seen, drawn, true],
])('decides whether the map has to load advertisements: %s', (_, now, last, starts) => {
  expect(shouldLoad(now, last, {})).toBe(starts);
});

test.each<[blocker: keyof LoadBlockers, letsQueryThrough: boolean]>([
  ['isInactive', false],
  ['isMoving', false],
  ['isRegionsView', false],
  ['isDrawing', true],
  ['hasSelectedMarker', true],
  ['loadLocked', true],
])('%s prevents loads after a camera move, and in some cases after a new query', (blocker, letsQueryThrough) => {
  expect(shouldLoad({ ...seen, camera: at(25) }, seen, { [blocker]: true })).toBe(false);
  expect(shouldLoad({ ...seen, query: {} }, seen, { [blocker]: true })).toBe(letsQueryThrough);
});
