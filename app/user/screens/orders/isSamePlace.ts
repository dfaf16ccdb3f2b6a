import type { GeoPoint } from '#wire/values.ts';

/** In degrees, equal to about one metre. The position that a map reports can differ slightly from the requested one. */
const tolerance = 1e-5;

export const isSamePlace = (one: GeoPoint | undefined, other: GeoPoint) =>
  one !== undefined &&
  Math.abs(one.latitude - other.latitude) < tolerance &&
  Math.abs(one.longitude - other.longitude) < tolerance;
