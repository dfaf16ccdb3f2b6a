// The app counts zooms in a world 256 points wide, the drawing of the ground in one of 512: its numbers are one lower.

import type { Map as GroundMap, LngLat } from 'maplibre-gl';
import { GeoPoint } from '#wire/values.ts';
import type { MapCamera } from './mapTypes.ts';

export const toGround = ({ target, zoom, bearing = 0, tilt = 0 }: MapCamera) => ({
  center: [target.longitude, target.latitude] as [number, number],
  zoom: zoom - 1,
  bearing,
  pitch: tilt,
});

export const cameraOf = (map: GroundMap): MapCamera => ({
  target: pointOf(map.getCenter()),
  zoom: map.getZoom() + 1,
  bearing: map.getBearing(),
  tilt: map.getPitch(),
});

export function pointOf(place: LngLat): GeoPoint {
  const { lat, lng } = place.wrap();
  return new GeoPoint(lat, lng);
}
