import type { Map as GroundMap } from 'maplibre-gl';
import type { MapMarker } from './mapTypes.ts';
import { PictureSheets } from './PictureSheets.ts';
import { withRoom } from './withRoom.ts';

/** Minimum width and height of a marker's touch target, in CSS pixels. */
const fingerWidth = 32;

/**
 * Above this number of visible markers, prices would hide each other, so only the markers selected by `withRoom` are
 * drawn.
 */
const readable = 300;

type Point = { x: number; y: number };

/**
 * Draws the markers on a separate canvas over the map, in the same frame as the base map.
 *
 * A MapLibre symbol layer has three drawbacks. It draws all pictures before all labels, so the prices of overlapping
 * bubbles would overlap too. It lags behind a moving marker. And it takes seconds to load thousands of pictures.
 */
export class MarkerCanvas {
  /** In drawing order: the topmost marker is last. */
  private markers: MapMarker[] = [];
  /** The markers selected by `withRoom`, and the zoom for which they were selected. */
  private chosen: { zoom: number; markers: ReadonlySet<MapMarker> } | undefined;
  private readonly pictures = new PictureSheets();
  private painted: MapMarker[] = [];
  private pixelRatio = 1;
  private readonly canvas = document.createElement('canvas');
  private readonly pen = this.canvas.getContext('2d') as CanvasRenderingContext2D;

  constructor(private readonly map: GroundMap) {
    this.canvas.style.cssText = 'position: absolute; inset: 0; pointer-events: none';
    map.getCanvasContainer().append(this.canvas);
    map.on('resize', () => this.fit());
    map.on('render', () => this.paint());
    this.fit();
  }

  show(markers: readonly MapMarker[]) {
    const north = (marker: MapMarker) => marker.position.latitude;
    this.markers = [...markers].sort((a, b) => (a.zIndex ?? 0) - (b.zIndex ?? 0) || north(b) - north(a));
    this.chosen = undefined;
    this.prepare();
  }

  /** The topmost marker with an `onTap` at this point. Markers without `onTap` let taps through. */
  markerAt(point: Point): MapMarker | undefined {
    return this.painted.findLast((marker) => {
      if (!marker.onTap) return false;
      const { width, height } = marker.picture;
      const { x, y } = this.cornerOf(marker);
      return isWithin(point.x - x, width) && isWithin(point.y - y, height);
    });
  }

  private fit() {
    const { width, height, style } = this.map.getCanvas();
    Object.assign(this.canvas, { width, height });
    Object.assign(this.canvas.style, { width: style.width, height: style.height });
    this.pixelRatio = this.map.getPixelRatio();
    this.prepare();
  }

  private prepare() {
    this.pictures.prepare(
      this.markers.map(({ picture }) => picture),
      this.pixelRatio,
    );
    this.map.triggerRepaint();
  }

  private paint() {
    const { canvas, pen, pixelRatio } = this;
    pen.clearRect(0, 0, canvas.width, canvas.height);
    this.painted = this.inSight();
    for (const marker of this.painted) {
      const { x, y } = this.cornerOf(marker);
      // Rounding to whole pixels keeps the text sharp.
      this.pictures.copy(marker.picture, pen, Math.round(x * pixelRatio), Math.round(y * pixelRatio), pixelRatio);
    }
  }

  private inSight(): MapMarker[] {
    const { canvas, pixelRatio } = this;
    const seen = this.markers.filter((marker) => {
      const { width, height } = marker.picture;
      const { x, y } = this.cornerOf(marker);
      return x + width > 0 && y + height > 0 && x * pixelRatio < canvas.width && y * pixelRatio < canvas.height;
    });
    if (seen.length <= readable) return seen;
    const zoom = Math.round(this.map.getZoom() * 4) / 4;
    if (this.chosen?.zoom !== zoom) this.chosen = { zoom, markers: withRoom(this.markers, zoom) };
    const { markers } = this.chosen;
    return seen.filter((marker) => markers.has(marker));
  }

  /** The top left corner of the marker's picture on the map. */
  private cornerOf({ position, picture, anchor: [left, top] = [0.5, 1] }: MapMarker): Point {
    const { x, y } = this.map.project([position.longitude, position.latitude]);
    return { x: x - left * picture.width, y: y - top * picture.height };
  }
}

const isWithin = (distance: number, size: number) => Math.abs(distance - size / 2) <= Math.max(size, fingerWidth) / 2;
