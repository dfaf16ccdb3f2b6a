import { GeoPoint } from '#wire/values.ts';
import type { MapCamera } from './mapTypes.ts';

/** Shows the capital. Used when the user's location is unknown. */
export const defaultCameraPosition: MapCamera = { target: new GeoPoint(24.8767729, 46.6691357), zoom: 10.03 };
