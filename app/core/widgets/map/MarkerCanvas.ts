import type { Map as MapLibreMap } from 'maplibre-gl';
import type { MapMarker } from './mapTypes.ts';
import { SpriteSheets } from './SpriteSheets.ts';
import { selectUncoveredMarkers } from './selectUncoveredMarkers.ts';

/** Minimum width and height of a marker's touch target, in CSS pixels. */
const minTouchSize = 32;

/**
 * Above this number of visible markers, prices would hide each other, so only the markers selected by
 * `selectUncoveredMarkers` are drawn.
 */
const maxVisibleMarkers = 300;

type Point = { x: number; y: number };

/**
 * Draws the markers on a separate canvas over the map, each time the map itself is drawn.
 *
 * A MapLibre symbol layer has three drawbacks. It draws all pictures before all labels, so the prices of overlapping
 * bubbles would overlap too. It draws moving markers with a delay. And it takes seconds to load thousands of pictures.
 */
export class MarkerCanvas {
  /** In drawing order: the topmost marker is last. */
  private markers: MapMarker[] = [];
  /** The markers selected by `selectUncoveredMarkers`, and the zoom for which they were selected. */
  private selection: { zoom: number; markers: ReadonlySet<MapMarker> } | undefined;
  private readonly pictures = new SpriteSheets();
  private paintedMarkers: MapMarker[] = [];
  private pixelRatio = 1;
  private readonly canvas = document.createElement('canvas');
  private readonly context = this.canvas.getContext('2d') as CanvasRenderingContext2D;

  constructor(private readonly map: MapLibreMap) {
    this.canvas.style.cssText = 'position: absolute; inset: 0; pointer-events: none';
    map.getCanvasContainer().append(this.canvas);
    map.on('resize', () => this.resizeCanvas());
    map.on('render', () => this.paint());
    this.resizeCanvas();
  }

  show(markers: readonly MapMarker[]) {
    const latitudeOf = (marker: MapMarker) => marker.position.latitude;
    this.markers = [...markers].sort((a, b) => (a.zIndex ?? 0) - (b.zIndex ?? 0) || latitudeOf(b) - latitudeOf(a));
    this.selection = undefined;
    this.preparePictures();
  }

  /** The topmost marker with an `onTap` at this point. Markers without `onTap` let taps through. */
  markerAt(point: Point): MapMarker | undefined {
    return this.paintedMarkers.findLast((marker) => {
      if (!marker.onTap) return false;
      const { width, height } = marker.picture;
      const { x, y } = this.cornerOf(marker);
      return isWithin(point.x - x, width) && isWithin(point.y - y, height);
    });
  }

  private resizeCanvas() {
    const { width, height, style } = this.map.getCanvas();
    Object.assign(this.canvas, { width, height });
    Object.assign(this.canvas.style, { width: style.width, height: style.height });
    this.pixelRatio = this.map.getPixelRatio();
    this.preparePictures();
  }

  private preparePictures() {
    this.pictures.prepare(
      this.markers.map(({ picture }) => picture),
      this.pixelRatio,
    );
    this.map.triggerRepaint();
  }

  private paint() {
    const { canvas, context, pixelRatio } = this;
    context.clearRect(0, 0, canvas.width, canvas.height);
    this.paintedMarkers = this.findVisibleMarkers();
    for (const marker of this.paintedMarkers) {
      const { x, y } = this.cornerOf(marker);
      // Rounding to whole pixels keeps the text sharp.
      this.pictures.drawPicture(
        marker.picture,
        context,
        Math.round(x * pixelRatio),
        Math.round(y * pixelRatio),
        pixelRatio,
      );
    }
  }

  private findVisibleMarkers(): MapMarker[] {
    const { canvas, pixelRatio } = this;
    const visible = this.markers.filter((marker) => {
      const { width, height } = marker.picture;
      const { x, y } = this.cornerOf(marker);
      return x + width > 0 && y + height > 0 && x * pixelRatio < canvas.width && y * pixelRatio < canvas.height;
    });
    if (visible.length <= maxVisibleMarkers) return visible;
    const zoom = Math.round(this.map.getZoom() * 4) / 4;
    if (this.selection?.zoom !== zoom) this.selection = { zoom, markers: selectUncoveredMarkers(this.markers, zoom) };
    const { markers } = this.selection;
    return visible.filter((marker) => markers.has(marker));
  }

  /** The top left corner of the marker's picture on the map. */
  private cornerOf({ position, picture, anchor: [left, top] = [0.5, 1] }: MapMarker): Point {
    const { x, y } = this.map.project([position.longitude, position.latitude]);
    return { x: x - left * picture.width, y: y - top * picture.height };
  }
}

const isWithin = (distance: number, size: number) => Math.abs(distance - size / 2) <= Math.max(size, minTouchSize) / 2;
