import type { MapCamera } from '#core/widgets/map/mapTypes.ts';
import type { GeoPoint } from '#wire/values.ts';
import type { HomeQuery } from './HomeQuery.ts';

/** What the map has loaded, or would load now. */
export interface View {
  query: HomeQuery;
  /** Counts how often the person has asked for the present state of things, as by coming back. */
  refreshes: number;
  /** A drawn one, in place of what the camera shows. */
  closedArea?: GeoPoint[] | undefined;
  camera: MapCamera | undefined;
}

/** What keeps the map from loading. */
export interface Hindrances {
  /** The start position is not settled, or the person does not see the map. */
  isAway?: boolean;
  /** The camera is on its way, or a place is looked for that it will fly to. */
  isMoving?: boolean;
  isRegionsView?: boolean;
  isDrawing?: boolean;
  hasSelectedMarker?: boolean;
  /** What a search has found stays until something else is looked for. */
  loadLocked?: boolean;
}

/** Whether the map has to load. What hinders it now lets it load later, if there is still a reason then. */
export function startsLoad(now: View, last: View | undefined, hindrances: Hindrances): boolean {
  const { isAway, isMoving, isRegionsView, isDrawing, hasSelectedMarker, loadLocked } = hindrances;
  if (!now.camera || isAway || isMoving || isRegionsView) return false;
  if (now.query !== last?.query || now.refreshes !== last.refreshes || now.closedArea !== last.closedArea) return true;
  if (isDrawing || hasSelectedMarker || loadLocked) return false;
  return !isSameCamera(now.camera, last.camera);
}

/** Browsers report an end of movement too when their bars or the keyboard have changed the size of the map. */
function isSameCamera(one: MapCamera | undefined, other: MapCamera | undefined): boolean {
  if (!one || !other) return one === other;
  const near = (a = 0, b = 0, tolerance = 1e-6) => Math.abs(a - b) < tolerance;
  return (
    near(one.target.latitude, other.target.latitude) &&
    near(one.target.longitude, other.target.longitude) &&
    near(one.zoom, other.zoom, 1e-3) &&
    near(one.bearing, other.bearing, 0.1) &&
    near(one.tilt, other.tilt, 0.1)
  );
}
