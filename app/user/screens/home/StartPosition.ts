import { makeAutoObservable, observableRef, when } from 'mobx';
import { AppCache } from '#core/data/AppCache.ts';
import { MapRepo } from '#core/repositories/MapRepo.ts';
import { LocationService } from '#core/services/LocationService.ts';
import { OwnPosition } from '#core/services/OwnPosition.ts';
import type { MapCamera } from '#core/widgets/map/mapTypes.ts';
import type { GeoPoint } from '#wire/values.ts';
import type { HomeCamera } from './HomeCamera.ts';

/** How long the map waits for the user's position when it opens. */
const positionTimeoutMs = 3000;

/** Initial position of the map: the user's position or, if it is unknown, the capital. */
export class StartPosition {
  /** Camera position around the user. Undefined until their position is known. */
  userCameraPosition: MapCamera | undefined;
  /** The user's current position, shown as a dot on the map. */
  readonly ownPosition: OwnPosition;
  /** Whether the initial position is determined. No advertisements are loaded before that. */
  isSettled = false;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #stopWaiting = () => {};
  readonly #camera: HomeCamera;

  constructor(camera: HomeCamera, isInFront: () => boolean) {
    this.#camera = camera;
    this.ownPosition = new OwnPosition(isInFront);
    makeAutoObservable(this, { userCameraPosition: observableRef, ownPosition: false }, { autoBind: true });
  }

  /** Moves the map to the user's position as soon as it is known, unless the user has moved the map by then. */
  async start(): Promise<void> {
    const location = LocationService.instance;
    this.ownPosition.start();
    this.#timer = setTimeout(this.settle, positionTimeoutMs);
    this.#stopWaiting = when(() => location.isLocationAvailable, this.openAroundUser);
    await location.initLocationStreamForUser();
    if (!location.isLocationAvailable) this.settle();
  }

  dispose(): void {
    clearTimeout(this.#timer);
    this.#stopWaiting();
    this.ownPosition.dispose();
  }

  async showUserLocation(position: GeoPoint): Promise<void> {
    this.ownPosition.setPoint(position);
    this.rememberPosition(position, 14);
    await this.flyToUser();
  }

  private async openAroundUser(): Promise<void> {
    const [position, distance] = await Promise.all([
      this.ownPosition.findInitialPosition({ isExact: false }),
      MapRepo.instance.getZoomDistance(),
    ]);
    if (position) {
      this.rememberPosition(position, zoomFor(distance));
      if (!this.#camera.hasUserMoved) await this.flyToUser({ animated: this.isSettled });
    }
    this.settle();
  }

  private rememberPosition(target: GeoPoint, zoom: number): void {
    this.userCameraPosition = { target, zoom };
    AppCache.instance.cacheObject('prevUserLocationCenter', target);
  }

  private async flyToUser({ animated = true } = {}): Promise<void> {
    const camera = this.userCameraPosition;
    if (camera) await this.#camera.flyTo(camera, { animated, focus: camera.target });
  }

  private settle(): void {
    clearTimeout(this.#timer);
    this.isSettled = true;
  }
}

/** Returns the zoom at which 512 pixels show this distance. At zoom 0, 256 pixels show the equator (40,000 km). */
const zoomFor = (kilometres: number) => Math.log2((40_000 / kilometres) * 2);
