import type { MapCamera } from '#core/widgets/map/mapTypes.ts';
import type { GeoPoint } from '#wire/values.ts';
import type { HomeQuery } from './HomeQuery.ts';

/** Everything that determines which advertisements the map loads. */
export interface LoadInputs {
  query: HomeQuery;
  /** Incremented to reload when nothing else has changed, for example when the user returns to the map. */
  reloadCount: number;
  /** Area drawn by the user. If present, advertisements are loaded for it instead of the visible area. */
  closedArea?: GeoPoint[] | undefined;
  camera: MapCamera | undefined;
}

/** Reasons not to load advertisements now. */
export interface LoadBlockers {
  /** The initial position of the map is not determined yet, or the user does not see the map. */
  isInactive?: boolean;
  /** The camera is moving, or is about to move to a place that the user has searched for. */
  isMoving?: boolean;
  isRegionsView?: boolean;
  isDrawing?: boolean;
  hasSelectedMarker?: boolean;
  /** All results of the search are already loaded, so moving the map does not load more. */
  loadLocked?: boolean;
}

export function shouldLoad(inputs: LoadInputs, lastInputs: LoadInputs | undefined, blockers: LoadBlockers): boolean {
  const { isInactive, isMoving, isRegionsView, isDrawing, hasSelectedMarker, loadLocked } = blockers;
  if (!inputs.camera || isInactive || isMoving || isRegionsView) return false;
  if (
    inputs.query !== lastInputs?.query ||
    inputs.reloadCount !== lastInputs.reloadCount ||
    inputs.closedArea !== lastInputs.closedArea
  )
    return true;
  if (isDrawing || hasSelectedMarker || loadLocked) return false;
  return !isSameCamera(inputs.camera, lastInputs.camera);
}

/**
 * Whether two camera positions are equal, apart from rounding errors. These occur when the keyboard or the browser's
 * toolbars resize the map.
 */
export function isSameCamera(one: MapCamera | undefined, other: MapCamera | undefined): boolean {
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
