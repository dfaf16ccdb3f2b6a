import { GeoPoint } from '#wire/values.ts';
import type { MapCamera } from './mapTypes.ts';

/** Over the capital, for whoever does not tell where they are. */
export const defaultCameraPosition: MapCamera = { target: new GeoPoint(24.8767729, 46.6691357), zoom: 10.03 };
