import type { GeoPoint } from '#wire/values.ts';

/** In degrees: about a metre. A map that was moved to a place does not lie there to the last digit. */
const hairsbreadth = 1e-5;

export const isSamePlace = (one: GeoPoint | undefined, other: GeoPoint) =>
  one !== undefined &&
  Math.abs(one.latitude - other.latitude) < hairsbreadth &&
  Math.abs(one.longitude - other.longitude) < hairsbreadth;
