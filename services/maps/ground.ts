// The files from which the app's map draws its ground.

import { createHash } from 'node:crypto';
import type { Feature, Geometry } from 'geojson';
import {
  cities,
  type District,
  districts,
  geoFile,
  landmarks,
  type Named,
  type Point,
  type Road,
  regions,
  roads,
} from './places.ts';
import { hasStreets } from './streets.ts';

export const groundFiles = ['world', 'regions', 'cities', 'districts', 'district-names', 'roads', 'earth'] as const;
export type GroundFile = (typeof groundFiles)[number];

type File = { type: string; body: Uint8Array<ArrayBuffer>; version: string };

const makers: Record<GroundFile, () => File> = {
  world: () => json(geoFile('world.geojson')),
  regions: () => features(regions.map((region) => pointOf(region))),
  cities: () => features(cities.map((city) => pointOf(city, { population: city.population }))),
  districts: () => features(districts.map(outlineOf)),
  'district-names': () => features(districts.map((district) => pointOf(district, { size: sizeOf(district) }))),
  roads: () => features([...roads.map(withCity), ...landmarks]),
  earth: () => file('image/webp', geoFile('ground.webp')),
};

const made = new Map<GroundFile, File>();

export function groundFile(name: GroundFile): File {
  const file = made.get(name) ?? makers[name]();
  made.set(name, file);
  return file;
}

function file(type: string, content: Buffer): File {
  const version = createHash('sha256').update(content).digest('hex').slice(0, 12);
  return { type, body: new Uint8Array(content), version };
}

const json = (content: Buffer) => file('application/geo+json', content);

const features = (all: Feature[]) => json(Buffer.from(JSON.stringify({ type: 'FeatureCollection', features: all })));

const feature = (geometry: Geometry, { name_ar, name_en }: Named, more?: object): Feature => ({
  type: 'Feature',
  geometry,
  properties: { name_ar, name_en, ...more },
});

const position = ([latitude, longitude]: Point) => [longitude, latitude];

const pointOf = (place: Named & { center: Point }, more?: object) =>
  feature({ type: 'Point', coordinates: position(place.center) }, place, more);

/** Neighbours mostly differ in tone. */
const outlineOf = (district: District, index: number) => {
  const ring = [...district.boundary, ...district.boundary.slice(0, 1)].map(position);
  return feature({ type: 'Polygon', coordinates: [ring] }, district, { tone: index % 5 });
};

function sizeOf({ boundary }: District): number {
  const span = (axis: 0 | 1) => Math.max(...boundary.map((p) => p[axis])) - Math.min(...boundary.map((p) => p[axis]));
  return span(0) * span(1);
}

/** Where the real streets are known, they take the place of a drawn road close up. */
const withCity = (road: Road): Feature => ({
  ...road,
  properties: { ...road.properties, has_streets: hasStreets(road.geometry.coordinates) },
});
