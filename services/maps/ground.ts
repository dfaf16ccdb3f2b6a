// Vector tiles of the base map: seas, borders, districts, roads, and the positions of place names.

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
import { createTileEncoder } from './tiles.ts';

/**
 * Maximum error of simplified outlines and roads. With the higher default of the library, large shapes would visibly
 * change while users zoom.
 */
const tolerance = 1.6;

export type GroundLayer = 'world' | 'regions' | 'cities' | 'districts' | 'district-names' | 'roads' | 'landmarks';

/**
 * Creates the encoder for the tiles of the base map. Each tile contains only the layers that the style shows at its
 * zoom.
 */
export function createGroundEncoder() {
  const world = JSON.parse(geoFile('world.geojson').toString()) as FeatureCollection;
  return createTileEncoder<GroundLayer>({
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
      features: districts.map((district) => pointOf(district, { size: boundsAreaOf(district) })),
      isAt: (zoom) => zoom >= 9,
    },
    roads: { features: roads.map(withStreetsFlag), isAt: (zoom) => zoom >= 5, tolerance },
    landmarks: { features: landmarks, isAt: (zoom) => zoom >= 12 },
  });
}

const feature = (geometry: Geometry, { name_ar, name_en }: Named, more?: object): Feature => ({
  type: 'Feature',
  geometry,
  properties: { name_ar, name_en, ...more },
});

const toPosition = ([latitude, longitude]: Point) => [longitude, latitude];

const pointOf = (place: Named & { center: Point }, more?: object) =>
  feature({ type: 'Point', coordinates: toPosition(place.center) }, place, more);

/** Districts get one of five colours in turn (`tone`), so neighbouring districts usually have different colours. */
const outlineOf = (district: District, index: number) => {
  const ring = [...district.boundary, ...district.boundary.slice(0, 1)].map(toPosition);
  return feature({ type: 'Polygon', coordinates: [ring] }, district, { tone: index % 5 });
};

function boundsAreaOf({ boundary }: District): number {
  const span = (axis: 0 | 1) => Math.max(...boundary.map((p) => p[axis])) - Math.min(...boundary.map((p) => p[axis]));
  return span(0) * span(1);
}

/** `has_streets` tells the map style to show the exact streets instead of this approximate road at high zooms. */
const withStreetsFlag = (road: Road): Feature => ({
  ...road,
  properties: { ...road.properties, has_streets: hasStreets(road.geometry.coordinates) },
});
