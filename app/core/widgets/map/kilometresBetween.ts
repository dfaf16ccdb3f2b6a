import type { GeoPoint } from '#wire/values.ts';

const earthDiameter = 12_742;

/** The shortest distance over the earth's surface (great-circle distance). */
export function kilometresBetween(one: GeoPoint, other: GeoPoint): number {
  const [fromLatitude, toLatitude] = [radians(one.latitude), radians(other.latitude)];
  const longitudeDifference = radians(other.longitude - one.longitude);
  const squaredHalfChord =
    haversine(fromLatitude - toLatitude) +
    Math.cos(fromLatitude) * Math.cos(toLatitude) * haversine(longitudeDifference);
  return earthDiameter * Math.asin(Math.sqrt(squaredHalfChord));
}

const radians = (degrees: number) => (degrees * Math.PI) / 180;
const haversine = (angle: number) => (1 - Math.cos(angle)) / 2;
