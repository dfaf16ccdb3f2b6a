import type { GeoPoint } from '#wire/values.ts';

/** In degrees, about one metre. The position of a map can differ slightly from the place that the map was moved to. */
const tolerance = 1e-5;

export const isSamePlace = (one: GeoPoint | undefined, other: GeoPoint) =>
  one !== undefined &&
  Math.abs(one.latitude - other.latitude) < tolerance &&
  Math.abs(one.longitude - other.longitude) < tolerance;
