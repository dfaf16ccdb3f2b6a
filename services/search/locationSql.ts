// SQL for the location of an index entry. Conditions begin with a bounding box, because PostgreSQL can find its entries
// with the table's index on latitude and longitude.

import type { Triangle } from '#wire/search.ts';
import type { Point } from '../maps/places.ts';
import { outlineOf } from './outlineOf.ts';

export type Coordinates = { latitude: number; longitude: number };

/** Adds a parameter to the statement and returns its placeholder, such as "$1::float8". */
export type AddParameter = (value: unknown, type: string) => string;

type Bounds = { south: number; north: number; west: number; east: number };

const earthDiameter = 12_742_018;
/** Slightly less than the true value, so that a bounding box is never too small. */
const metresInDegree = 111_000;

export function insideTrianglesSql(triangles: Triangle[], add: AddParameter): string {
  if (triangles.length === 0) return 'false';
  const latitudes = triangles.flatMap(([a, , b, , c]) => [a, b, c]);
  const longitudes = triangles.flatMap(([, a, , b, , c]) => [a, b, c]);
  const bounds = {
    south: Math.min(...latitudes),
    north: Math.max(...latitudes),
    west: Math.min(...longitudes),
    east: Math.max(...longitudes),
  };
  if (formRectangle(triangles, bounds)) return withinBoundsSql(bounds, add);
  const outline = outlineOf(triangles);
  const shape = outline
    ? add(`(${outline.map(({ latitude, longitude }) => `(${longitude},${latitude})`).join()})`, 'polygon')
    : `ANY (${add(triangles.map(polygonSql), 'text[]')}::polygon[])`;
  // Without `coalesce` the planner assumes that hardly any row lies inside the shape, and chooses a slow plan that
  // sorts all rows to find some.
  return `${withinBoundsSql(bounds, add)} AND coalesce(point(longitude, latitude) <@ ${shape}, false)`;
}

const polygonSql = ([a, b, c, d, e, f]: Triangle) => `((${b},${a}),(${d},${c}),(${f},${e}))`;

/**
 * Whether the triangles are the two halves of their bounding box. This is the case for the visible area of the map,
 * because the app sends every area as triangles.
 */
function formRectangle(triangles: Triangle[], { south, north, west, east }: Bounds): boolean {
  const corners = [south, north].flatMap((latitude) => [west, east].map((longitude) => ({ latitude, longitude })));
  const [one, other, ...more] = triangles.map((triangle) =>
    corners.filter(
      ({ latitude, longitude }) => ![0, 2, 4].some((n) => triangle[n] === latitude && triangle[n + 1] === longitude),
    ),
  );
  if (one?.length !== 1 || other?.length !== 1 || more.length > 0) return false;
  return one[0]?.latitude !== other[0]?.latitude && one[0]?.longitude !== other[0]?.longitude;
}

/** Great-circle distance in metres, by the haversine formula. */
export function distanceSql({ latitude, longitude }: Coordinates, add: AddParameter): string {
  const [lat, lng] = [add(latitude, 'float8'), add(longitude, 'float8')];
  const latitudeTerm = `sind((latitude - ${lat}) / 2) ^ 2`;
  const longitudeTerm = `cosd(latitude) * cosd(${lat}) * sind((longitude - ${lng}) / 2) ^ 2`;
  return `${earthDiameter} * asin(sqrt(least(1, ${latitudeTerm} + ${longitudeTerm})))`;
}

/** Approximate distance from a district in metres. It is 0 inside the district. */
export function distanceToBoundarySql(boundary: Point[], add: AddParameter): string {
  // Longitudes are scaled, because a degree of longitude is shorter than a degree of latitude.
  const scale = Math.cos(((boundary[0]?.[0] ?? 0) / 180) * Math.PI);
  const corners = boundary.map(([latitude, longitude]) => `(${longitude * scale},${latitude})`);
  return `${metresInDegree} * (point(longitude * ${scale}, latitude) <-> ${add(`(${corners})`, 'polygon')})`;
}

export function withinRadiusSql({ latitude, longitude }: Coordinates, radius: number, add: AddParameter): string {
  const latitudeSpan = radius / metresInDegree;
  // A radius of half the earth's circumference includes every location, so no distance has to be calculated.
  if (latitudeSpan > 180) return 'latitude IS NOT NULL';
  const longitudeSpan = latitudeSpan / Math.cos((Math.min(Math.abs(latitude) + latitudeSpan, 90) / 180) * Math.PI);
  const crossesDateLine = Math.abs(longitude) + longitudeSpan > 180;
  const bounds = {
    south: latitude - latitudeSpan,
    north: latitude + latitudeSpan,
    west: crossesDateLine ? -180 : longitude - longitudeSpan,
    east: crossesDateLine ? 180 : longitude + longitudeSpan,
  };
  return `${withinBoundsSql(bounds, add)} AND ${distanceSql({ latitude, longitude }, add)} <= ${add(radius, 'float8')}`;
}

function withinBoundsSql({ south, north, west, east }: Bounds, add: AddParameter): string {
  const between = (from: number, to: number) => `BETWEEN ${add(from, 'float8')} AND ${add(to, 'float8')}`;
  return `latitude ${between(south, north)} AND longitude ${between(west, east)}`;
}
