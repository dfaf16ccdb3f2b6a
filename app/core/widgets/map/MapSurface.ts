import './ground.css';
import { AttributionControl, Map as MapLibreMap, setWorkerUrl } from 'maplibre-gl';
import workerAddress from 'maplibre-gl/dist/maplibre-gl-worker.mjs?worker&url';
import { mapStyleAddress } from '#platform/maps.ts';
import type { MapLanguage, MapStyle } from '#wire/maps.ts';
import type { GeoPoint } from '#wire/values.ts';
import { tr } from '../../localization/tr.ts';
import { cameraOf, pointOf, toMapLibreCamera } from './camera.ts';
import { drawGrid } from './drawGrid.ts';
import { MarkerCanvas } from './MarkerCanvas.ts';
import type { MapCamera, MapGestures, MapMarker, MapPolygon, MovedBy } from './mapTypes.ts';
import { addShapesToStyle, replaceShapes, shapesOf } from './shapes.ts';

export { workerAddress };

setWorkerUrl(workerAddress);

/** MapLibre draws labels with the page's fonts, which must be loaded before the first label is drawn. */
export const loadFonts = () =>
  Promise.all([400, 500].map((weight) => document.fonts.load(`${weight} 24px Tajawal`, 'الرياض Riyadh'))).catch(
    () => {},
  );

/** Maximum zoom of the map, as MapLibre counts it. In a `MapCamera`, the same zoom is 22. */
const maxZoom = 21;

/** State of the base map: 'unreachable' if it cannot be loaded, 'undrawable' if the browser cannot render it. */
export type MapStatus = 'loading' | 'shown' | 'unreachable' | 'undrawable';

export type MapEvents = {
  onStatus(status: MapStatus): void;
  /**
   * `tappedAt` is the time of the tap (`Event.timeStamp`, in milliseconds). Use it instead of the current time, because
   * a busy phone can call `onTap` late.
   */
  onTap(point: GeoPoint, tappedAt: number): void;
  onCameraMoveStarted(by: MovedBy): void;
  onCameraMove(camera: MapCamera): void;
  onCameraIdle(by: MovedBy): void;
};

/** The part of a map that depends on MapLibre. It is loaded on demand, because MapLibre is large. */
export class MapSurface {
  readonly map: MapLibreMap;
  private readonly markerCanvas: MarkerCanvas;
  private shapes = shapesOf([]);
  private readonly retryTimers = new Set<ReturnType<typeof setTimeout>>();

  /** Throws if the browser cannot render the map. */
  constructor(container: HTMLElement, camera: MapCamera, events: MapEvents) {
    this.map = new MapLibreMap({
      ...toMapLibreCamera(camera),
      container,
      transformStyle: (previous, next) => addShapesToStyle(previous, next, this.shapes),
      maxZoom,
      renderWorldCopies: false,
      boxZoom: false,
      attributionControl: false,
      locale: { 'Map.Title': tr('map'), 'AttributionControl.ToggleAttribution': tr('map_credits') },
    });
    this.addCredits();
    this.markerCanvas = new MarkerCanvas(this.map);
    drawGrid(this.map);
    this.reportStatus(events);
    this.reportCamera(events);
    this.map.on('click', ({ point, lngLat, originalEvent }) => {
      const marker = this.markerCanvas.markerAt(point);
      if (marker) marker.onTap?.();
      else events.onTap(pointOf(lngLat), originalEvent.timeStamp);
    });
  }

  setStyle(look: MapStyle, language: MapLanguage) {
    this.map.setStyle(mapStyleAddress(look, language));
  }

  showMarkers(markers: readonly MapMarker[]) {
    this.markerCanvas.show(markers);
  }

  showShapes(polygons: readonly MapPolygon[]) {
    this.shapes = shapesOf(polygons);
    replaceShapes(this.map, this.shapes);
  }

  setGestures({ scroll, zoom, rotate, tilt }: MapGestures) {
    const { dragPan, scrollZoom, doubleClickZoom, touchZoomRotate, dragRotate, touchPitch, keyboard } = this.map;
    const setEnabled = (gesture: { enable(): void; disable(): void }, isEnabled: boolean) =>
      isEnabled ? gesture.enable() : gesture.disable();
    setEnabled(dragPan, scroll);
    for (const gesture of [scrollZoom, touchZoomRotate]) {
      // `enable` ignores its options if the gesture is already enabled, so disable the gesture first.
      gesture.disable();
      if (zoom) gesture.enable(zoom === 'around-middle' ? { around: 'center' } : undefined);
    }
    // A double click always zooms around the clicked place. So it is disabled when the map must zoom around its centre.
    setEnabled(doubleClickZoom, zoom === true);
    if (rotate) touchZoomRotate.enableRotation();
    else touchZoomRotate.disableRotation();
    setEnabled(dragRotate, rotate);
    setEnabled(touchPitch, tilt);
    setEnabled(keyboard, scroll && zoom !== false);
  }

  remove() {
    for (const timer of this.retryTimers) clearTimeout(timer);
    this.map.remove();
  }

  /** The credits start collapsed and open on tap. By default, MapLibre shows them until the map is first dragged. */
  private addCredits() {
    this.map.addControl(new AttributionControl({ compact: true }), 'bottom-left');
    this.map.getContainer().querySelector('.maplibregl-compact-show')?.classList.remove('maplibregl-compact-show');
  }

  private reportStatus({ onStatus }: MapEvents) {
    const { map } = this;
    let hasStyle = false;
    let isDrawn = false;
    let hasFailed = false;
    map.once('style.load', () => {
      hasStyle = true;
      const { bounds, minZoom } = (map.getStyle().metadata ?? {}) as ViewLimits;
      if (bounds) map.setMaxBounds(bounds).setMinZoom(minZoom);
    });
    map.once('load', () => {
      isDrawn = true;
      if (!hasFailed) onStatus('shown');
    });
    map.on('error', (event) => {
      console.warn('The map:', event.error.message);
      const { sourceId, tile, error } = event as LoadFailure;
      if (sourceId && tile && !error.status) this.retryTile(sourceId, tile);
      const isBaseMap = sourceId !== undefined && (!tile || sourceId === 'ground');
      if (isDrawn || (hasStyle && !isBaseMap)) return;
      hasFailed = true;
      onStatus('unreachable');
    });
    map.on('webglcontextlost', () => onStatus('undrawable'));
    map.on('webglcontextrestored', () => onStatus('shown'));
  }

  /** Retries a tile that failed to load because of the network. */
  private retryTile(sourceId: string, { tileID }: FailedTile) {
    const { canonical } = tileID;
    const timer = setTimeout(() => {
      this.retryTimers.delete(timer);
      if (this.map.getSource(sourceId)) this.map.refreshTiles(sourceId, [canonical]);
    }, 5000);
    this.retryTimers.add(timer);
  }

  private reportCamera(events: MapEvents) {
    // When the user zooms with the mouse wheel, MapLibre's `movestart` event has no `originalEvent`. So a move shortly
    // after a wheel event is also reported as a move by the user.
    let lastWheelTime = Number.NEGATIVE_INFINITY;
    this.map.on('wheel', () => {
      lastWheelTime = performance.now();
    });
    const movedBy = ({ originalEvent }: { originalEvent?: unknown }): MovedBy =>
      originalEvent || performance.now() - lastWheelTime < 500 ? 'user' : 'app';
    this.map.on('movestart', (event) => events.onCameraMoveStarted(movedBy(event)));
    this.map.on('move', () => events.onCameraMove(cameraOf(this.map)));
    this.map.on('moveend', (event) => events.onCameraIdle(movedBy(event)));
  }
}

type FailedTile = { tileID: { canonical: { x: number; y: number; z: number } } };
/**
 * Error event of a source or tile. `status` is set if the server has responded, and absent if the connection failed.
 */
type LoadFailure = { sourceId?: string; tile?: FailedTile; error: { status?: number } };

/** Metadata of a map style: how far the user can move the map and zoom out. */
type ViewLimits = { bounds?: [west: number, south: number, east: number, north: number]; minZoom?: number };
