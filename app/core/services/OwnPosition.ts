import { makeAutoObservable, observableRef, reaction, when } from 'mobx';
import type { GeoPoint } from '#wire/values.ts';
import { LocationRepo } from '../repositories/LocationRepo.ts';
import { isInCountry } from '../widgets/map/isInCountry.ts';
import { FeedbackService } from './FeedbackService.tsx';
import { LocationService } from './LocationService.ts';

/** The dot on a map that shows the user's position. Updated while the map is visible and the app has permission. */
export class OwnPosition {
  /** The last known position. */
  point: GeoPoint | undefined;
  #stopReaction = () => {};
  #stopWatching = () => {};
  readonly #isMapVisible: () => boolean;

  constructor(isMapVisible: () => boolean) {
    this.#isMapVisible = isMapVisible;
    makeAutoObservable(this, { point: observableRef }, { autoBind: true });
  }

  start(): void {
    // Permission is enough: if the location service is off, the watch reports a position once it is switched on.
    const isAllowed = () => LocationService.instance.permissionStatus === 'granted';
    this.#stopReaction = reaction(() => isAllowed() && this.#isMapVisible(), this.watchPosition, {
      fireImmediately: true,
    });
  }

  dispose(): void {
    this.#stopReaction();
    this.#stopWatching();
  }

  setPoint(point: GeoPoint): void {
    this.point = point;
  }

  /**
   * The position for centering a map that opens. Undefined in the same cases as `positionOnMap`. While a position watch
   * is active, some browsers answer a separate request only after the user has moved. The first answer of either wins.
   */
  async findInitialPosition(options?: { isExact: boolean }): Promise<GeoPoint | undefined> {
    if (!this.point) {
      const request = LocationService.instance.positionOnMap(options);
      const response = request.then((position) => position && !this.point && this.setPoint(position));
      await Promise.race([response, when(() => this.point !== undefined)]);
    }
    return this.point && isInCountry(this.point) ? this.point : undefined;
  }

  /**
   * For a user who wants to see their own position. Uses the position of the dot if it is known. Reports problems only
   * while the map is visible and `isWanted` returns true.
   */
  async find(isWanted: () => boolean): Promise<GeoPoint | undefined> {
    const location = LocationService.instance;
    const isStillWanted = () => isWanted() && this.#isMapVisible();
    const knownPosition = location.isLocationAvailable && this.point;
    const position = knownPosition || (await location.askForPosition({ isWanted: isStillWanted }));
    if (!position || isInCountry(position)) return position;
    // The maps cover only the country, so the camera would stop somewhere at its border.
    if (isStillWanted()) FeedbackService.instance.showErrorRawSnackBar({ title: 'outside_country', color: 'title' });
  }

  private watchPosition(shouldWatch: boolean): void {
    this.#stopWatching();
    this.#stopWatching = shouldWatch ? LocationRepo.instance.getLocationStream().subscribe(this.onPosition) : () => {};
  }

  private onPosition(point: GeoPoint): void {
    this.setPoint(point);
    LocationService.instance.onPositionReported();
  }
}
