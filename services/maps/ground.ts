// What the app's map draws its ground from.

import type { Feature, FeatureCollection, Geometry } from 'geojson';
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
import { cutter } from './tiles.ts';

/** Finer than the streets: these shapes are large, and stand still while one zooms. */
const tolerance = 1.6;

export type GroundLayer = 'world' | 'regions' | 'cities' | 'districts' | 'district-names' | 'roads' | 'landmarks';

/** Each layer is there at the zooms at which the style shows it. */
export function cutGround() {
  const world = JSON.parse(geoFile('world.geojson').toString()) as FeatureCollection;
  return cutter<GroundLayer>({
    world: { features: world.features, tolerance },
    regions: { features: regions.map((region) => pointOf(region)), isAt: (zoom) => zoom >= 5 && zoom < 9 },
    cities: {
      features: cities.map((city) =>
        pointOf(city, {
          population: city.population,
          has_districts: districts.some((district) => district.city === city.name_en),
        }),
      ),
    },
    districts: { features: districts.map(outlineOf), isAt: (zoom) => zoom >= 6, tolerance },
    'district-names': {
      features: districts.map((district) => pointOf(district, { size: sizeOf(district) })),
      isAt: (zoom) => zoom >= 9,
    },
    roads: { features: roads.map(withCity), isAt: (zoom) => zoom >= 5, tolerance },
    landmarks: { features: landmarks, isAt: (zoom) => zoom >= 12 },
  });
}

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
