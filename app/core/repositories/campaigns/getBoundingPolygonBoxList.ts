import earcut from 'earcut';
import type { Triangle } from '#wire/search.ts';
import type { GeoPoint } from '#wire/values.ts';

/** Despite the name, splits a polygon into triangles, as the search service expects. */
export function getBoundingPolygonBoxList(polygon: GeoPoint[]): Triangle[] {
  const last = polygon.length - 1;
  // Build a fan of triangles that share the last corner. If the polygon has no notch, the fan covers it exactly.
  const fan = trianglesOf(
    polygon,
    polygon.slice(0, -2).flatMap((_, n) => [n, n + 1, last]),
  );
  // If the polygon has a notch, some triangles of the fan have the opposite orientation and cover area outside the
  // polygon.
  const turns = fan.map(([a, b, c, d, e, f]) => (c - a) * (f - b) - (e - a) * (d - b));
  const hasNotch = turns.some((turn) => turn > 0) && turns.some((turn) => turn < 0);
  return hasNotch ? trianglesOf(polygon, earcut(polygon.flatMap(coordinates))) : fan;
}

function trianglesOf(polygon: GeoPoint[], cornerIndexes: number[]): Triangle[] {
  const points = cornerIndexes.flatMap((corner) => polygon.slice(corner, corner + 1));
  return points.flatMap((_, n) => (n % 3 === 0 ? [points.slice(n, n + 3).flatMap(coordinates) as Triangle] : []));
}

function coordinates({ latitude, longitude }: GeoPoint): number[] {
  return [latitude, longitude];
}
