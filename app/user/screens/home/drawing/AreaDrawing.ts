import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { AppColors } from '#core/theme/AppColors.ts';
import type { MapPolygon } from '#core/widgets/map/mapTypes.ts';
import type { GeoPoint } from '#wire/values.ts';
import type { HomeCamera } from '../HomeCamera.ts';
import { outlineOf, type StrokePoint, stepsAlong } from './strokes.ts';

/** An area that the person draws with a finger, to see what lies in it. */
export class AreaDrawing {
  /** While it is ready or drawing, the finger draws and nothing loads. */
  state: 'off' | 'ready' | 'drawing' | 'closed' = 'off';
  stroke: StrokePoint[] = [];
  userPolygonPoints: GeoPoint[] = [];
  readonly #camera: HomeCamera;

  constructor(camera: HomeCamera) {
    this.#camera = camera;
    makeAutoObservable(this, { stroke: observableRef, userPolygonPoints: observableRef }, { autoBind: true });
  }

  /** The closed shape: what the map loads in place of what is in view. */
  get closedArea(): GeoPoint[] | undefined {
    return this.state === 'closed' ? this.userPolygonPoints : undefined;
  }

  get polygons(): MapPolygon[] {
    const { closedArea: points } = this;
    return points ? [{ id: 'user_polygon', points, fill: '#eff1f966', stroke: AppColors.title, strokeWidth: 2 }] : [];
  }

  /** The button turns drawing on, and off again together with the shape. */
  drawPolygonArea(): void {
    if (this.state === 'off') {
      this.state = 'ready';
      // A late answer about a place would pull the map away from under the finger.
      this.#camera.touch();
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
    this.stroke = stepsAlong(this.stroke, points);
  }

  /** The system has taken the finger away. */
  dropStroke(): void {
    this.state = 'ready';
    this.stroke = [];
  }

  /** Closes the shape. What encloses nothing leaves nothing behind. */
  async endHandDrawing(): Promise<void> {
    const { stroke } = this;
    const outline = outlineOf(stroke);
    if (outline.length === 0) return this.dropStroke();
    const places = await Promise.all(outline.map(({ x, y }) => this.#camera.controller.placeAt(x, y)));
    runInAction(() => {
      if (this.stroke !== stroke) return;
      this.state = 'closed';
      this.userPolygonPoints = places;
    });
  }
}
