// Draws polygons as layers of the map style, below its labels. A new style does not contain these layers, so they are
// added to it again.

import type { Feature, FeatureCollection } from 'geojson';
import type { GeoJSONSource, LayerSpecification, Map as MapLibreMap, StyleSpecification } from 'maplibre-gl';
import type { GeoPoint } from '#wire/values.ts';
import type { MapPolygon } from './mapTypes.ts';

const sourceName = 'shapes';

const shapeLayers: LayerSpecification[] = [
  {
    id: 'shape-fills',
    type: 'fill',
    source: sourceName,
    paint: { 'fill-color': ['get', 'fill'], 'fill-antialias': false },
  },
  {
    id: 'shape-lines',
    type: 'line',
    source: sourceName,
    layout: { 'line-join': 'round' },
    paint: { 'line-color': ['get', 'stroke'], 'line-width': ['get', 'strokeWidth'] },
  },
];

export function shapesOf(polygons: readonly MapPolygon[]): FeatureCollection {
  const features = polygons.map(({ points, fill, stroke, strokeWidth }): Feature => {
    const ring = [...points, ...points.slice(0, 1)].map(toCoordinates);
    return {
      type: 'Feature',
      geometry: { type: 'Polygon', coordinates: [ring] },
      properties: { fill, stroke, strokeWidth },
    };
  });
  return { type: 'FeatureCollection', features };
}

const toCoordinates = ({ latitude, longitude }: GeoPoint) => [longitude, latitude];

/**
 * Adds the polygons to the newly loaded map style `next`. Sources that are in both styles keep their data, such as the
 * grid lines drawn by the app.
 */
export function addShapesToStyle(
  previous: StyleSpecification | undefined,
  next: StyleSpecification,
  shapes: FeatureCollection,
): StyleSpecification {
  const keptSources = Object.entries(previous?.sources ?? {}).filter(([id]) => id in next.sources);
  // When the browser restores a lost WebGL context, MapLibre loads the old style again, so `next` already contains the
  // polygon layers. Remove them, because they are added below.
  const baseLayers = next.layers.filter((layer) => !('source' in layer && layer.source === sourceName));
  const firstLabelIndex = baseLayers.findIndex((layer) => layer.type === 'symbol');
  return {
    ...next,
    sources: {
      ...next.sources,
      ...Object.fromEntries(keptSources),
      [sourceName]: { type: 'geojson', data: shapes, tolerance: 0.2 },
    },
    layers: baseLayers.toSpliced(firstLabelIndex < 0 ? baseLayers.length : firstLabelIndex, 0, ...shapeLayers),
  };
}

/**
 * Updates the polygons on the map. Before the first style has loaded, this does nothing, because `addShapesToStyle`
 * will add them.
 */
export function replaceShapes(map: MapLibreMap, data: FeatureCollection) {
  map.getSource<GeoJSONSource>(sourceName)?.setData(data);
}
