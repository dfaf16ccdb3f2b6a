import type { GeoPoint } from '#wire/values.ts';

const earthDiameter = 12_742;

/** The great-circle distance. */
export function kilometresBetween(one: GeoPoint, other: GeoPoint): number {
  const [fromLatitude, toLatitude] = [radians(one.latitude), radians(other.latitude)];
  const longitudes = radians(other.longitude - one.longitude);
  const chord = half(fromLatitude - toLatitude) + Math.cos(fromLatitude) * Math.cos(toLatitude) * half(longitudes);
  return earthDiameter * Math.asin(Math.sqrt(chord));
}

const radians = (degrees: number) => (degrees * Math.PI) / 180;
const half = (angle: number) => (1 - Math.cos(angle)) / 2;
