import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { AppColors } from '#core/theme/AppColors.ts';
import type { MapPolygon } from '#core/widgets/map/mapTypes.ts';
import type { GeoPoint } from '#wire/values.ts';
import type { HomeCamera } from '../HomeCamera.ts';
import { extendStroke, type StrokePoint, simplifyOutline } from './strokes.ts';

/** An area that the user draws with a finger to see only the advertisements in it. */
export class AreaDrawing {
  /**
   * In the states `ready` and `drawing`, a touch draws instead of moving the map, and no advertisements are loaded. In
   * the state `closed`, the shape is finished.
   */
  state: 'off' | 'ready' | 'drawing' | 'closed' = 'off';
  stroke: StrokePoint[] = [];
  userPolygonPoints: GeoPoint[] = [];
  readonly #camera: HomeCamera;

  constructor(camera: HomeCamera) {
    this.#camera = camera;
    makeAutoObservable(this, { stroke: observableRef, userPolygonPoints: observableRef }, { autoBind: true });
  }

  /** The finished shape. Advertisements are loaded for it instead of the visible area. */
  get closedArea(): GeoPoint[] | undefined {
    return this.state === 'closed' ? this.userPolygonPoints : undefined;
  }

  get polygons(): MapPolygon[] {
    const { closedArea: points } = this;
    return points ? [{ id: 'user_polygon', points, fill: '#eff1f966', stroke: AppColors.title, strokeWidth: 2 }] : [];
  }

  /** Turns drawing on or off. Turning it off removes the shape. */
  drawPolygonArea(): void {
    if (this.state === 'off') {
      this.state = 'ready';
      // Prevent a late response, such as the user's position, from moving the map while the user is drawing.
      this.#camera.countUserAction();
    } else this.clearDrawing();
  }

  clearDrawing(): void {
    this.state = 'off';
    this.stroke = [];
    this.userPolygonPoints = [];
  }

  startStroke(point: StrokePoint): void {
    this.state = 'drawing';
    this.stroke = [point];
  }

  continueStroke(points: StrokePoint[]): void {
    this.stroke = extendStroke(this.stroke, points);
  }

  /** Called when the browser cancels the touch. */
  cancelStroke(): void {
    this.state = 'ready';
    this.stroke = [];
  }

  /** Closes the shape. A stroke that encloses no area is discarded. */
  async endHandDrawing(): Promise<void> {
    const { stroke } = this;
    const outline = simplifyOutline(stroke);
    if (outline.length === 0) return this.cancelStroke();
    const places = await Promise.all(outline.map(({ x, y }) => this.#camera.controller.placeAt(x, y)));
    runInAction(() => {
      if (this.stroke !== stroke) return;
      this.state = 'closed';
      this.userPolygonPoints = places;
    });
  }
}
