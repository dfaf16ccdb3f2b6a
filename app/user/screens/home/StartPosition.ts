import { makeAutoObservable, observableRef, when } from 'mobx';
import { AppCache } from '#core/data/AppCache.ts';
import { MapRepo } from '#core/repositories/MapRepo.ts';
import { LocationService } from '#core/services/LocationService.ts';
import { OwnPosition } from '#core/services/OwnPosition.ts';
import type { MapCamera } from '#core/widgets/map/mapTypes.ts';
import type { GeoPoint } from '#wire/values.ts';
import type { HomeCamera } from './HomeCamera.ts';

/** How long the map waits to open around the person, in milliseconds. */
const patience = 3000;

/** Where the map opens: around the person, or over the capital while they do not tell where they are. */
export class StartPosition {
  /** Around the person, once their position is known. */
  userCameraPosition: MapCamera | undefined;
  /** Where they are now, for the dot on the map. */
  readonly own: OwnPosition;
  /** From then on the map loads. */
  isSettled = false;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #forget = () => {};
  readonly #camera: HomeCamera;

  constructor(camera: HomeCamera, isInFront: () => boolean) {
    this.#camera = camera;
    this.own = new OwnPosition(isInFront);
    makeAutoObservable(this, { userCameraPosition: observableRef, own: false }, { autoBind: true });
  }

  /** Asks for the position once. It may become known at any later time. */
  async start(): Promise<void> {
    const location = LocationService.instance;
    this.own.start();
    this.#timer = setTimeout(this.settle, patience);
    this.#forget = when(() => location.isLocationAvailable, this.openAroundPerson);
    await location.initLocationStreamForUser();
    if (!location.isLocationAvailable) this.settle();
  }

  dispose(): void {
    clearTimeout(this.#timer);
    this.#forget();
    this.own.dispose();
  }

  /** The person wants to see where they are. */
  async showUserLocation(position: GeoPoint): Promise<void> {
    this.own.move(position);
    this.rememberPosition(position, 14);
    await this.flyToPerson();
  }

  private async openAroundPerson(): Promise<void> {
    const [position, distance] = await Promise.all([
      this.own.openAround({ isExact: false }),
      MapRepo.instance.getZoomDistance(),
    ]);
    if (position) {
      this.rememberPosition(position, Math.log2((40_000 / distance) * 2));
      if (!this.#camera.isTouched) await this.flyToPerson({ animated: this.isSettled });
    }
    this.settle();
  }

  private rememberPosition(target: GeoPoint, zoom: number): void {
    this.userCameraPosition = { target, zoom };
    AppCache.instance.cacheObject('prevUserLocationCenter', target);
  }

  private async flyToPerson({ animated = true } = {}): Promise<void> {
    const camera = this.userCameraPosition;
    if (camera) await this.#camera.flyTo(camera, { animated, focus: camera.target });
  }

  private settle(): void {
    clearTimeout(this.#timer);
    this.isSettled = true;
  }
}
