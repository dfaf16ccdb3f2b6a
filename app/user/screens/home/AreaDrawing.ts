import { makeAutoObservable, observableRef } from 'mobx';
import type { MapPolygon, MapPolyline } from '#core/widgets/map/mapTypes.ts';
import type { GeoPoint } from '#wire/values.ts';
import type { HomeCamera } from './HomeCamera.ts';

/** An area that the person draws with a finger, to see what lies in it. */
export class AreaDrawing {
  /** While it is ready or drawing, the finger draws and nothing loads. */
  state: 'off' | 'ready' | 'drawing' | 'closed' = 'off';
  userPolygonPoints: GeoPoint[] = [];
  polygons: readonly MapPolygon[] = [];
  polylines: readonly MapPolyline[] = [];

  constructor(protected readonly camera: HomeCamera) {
    makeAutoObservable<AreaDrawing, 'camera'>(
      this,
      { camera: false, userPolygonPoints: observableRef, polygons: observableRef, polylines: observableRef },
      { autoBind: true },
    );
  }

  /** The closed shape: what the map loads in place of what is in view. */
  get closedArea(): GeoPoint[] | undefined {
    return this.state === 'closed' ? this.userPolygonPoints : undefined;
  }

  /** The button turns drawing on, and off again together with the shape. */
  drawPolygonArea(): void {
    if (this.state === 'off') this.state = 'ready';
    else this.clearDrawing();
  }

  clearDrawing(): void {
    this.state = 'off';
    this.userPolygonPoints = [];
    this.polygons = [];
    this.polylines = [];
  }
}
