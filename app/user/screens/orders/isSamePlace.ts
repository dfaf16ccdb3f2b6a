import type { GeoPoint } from '#wire/values.ts';

/** In degrees, about one metre. Needed because a map can report a slightly different position than it was given. */
const tolerance = 1e-5;

export const isSamePlace = (one: GeoPoint | undefined, other: GeoPoint) =>
  one !== undefined &&
  Math.abs(one.latitude - other.latitude) < tolerance &&
  Math.abs(one.longitude - other.longitude) < tolerance;
