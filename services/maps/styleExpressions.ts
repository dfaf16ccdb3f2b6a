// Filters and values that several layers of the map style use. MapLibre evaluates these expressions for each feature.

import type { ExpressionSpecification as Expression } from 'maplibre-gl';
import type { GroundLayer } from './ground.ts';
import type { Look, looks } from './looks.ts';
import { minStreetZoom } from './streets.ts';

export type Colours = (typeof looks)[Look];

export const ground = (layer: GroundLayer) => ({ source: 'ground', 'source-layer': layer }) as const;

/** Interpolates linearly between pairs of a zoom and a value. */
export const byZoom = (...stops: (number | Expression | string)[]) =>
  ['interpolate', ['linear'], ['zoom'], ...stops] as Expression;
export const isKind = (value: string): Expression => ['==', ['get', 'kind'], value];
export const isOfClass = (...classes: string[]): Expression => ['in', ['get', 'class'], ['literal', classes]];
/** Matches streets, but not the parks and waters in the same layer. */
export const isStreet = isOfClass('highway', 'main', 'street', 'lane', 'ramp');
/**
 * Matches the main roads, whose lines are only approximate. At high zooms, roads with `has_streets` are left out,
 * because the map shows the exact streets there instead.
 */
export const visibleRoads: Expression = [
  'all',
  isOfClass('main', 'ring'),
  ['any', ['!', ['get', 'has_streets']], ['step', ['zoom'], true, minStreetZoom.highway, false]],
];
/** Streets with a higher value are drawn above others where they cross, and their names are placed first. */
export const importance: Expression = ['match', ['get', 'class'], 'highway', 4, 'main', 3, 'street', 2, 'lane', 1, 0];
