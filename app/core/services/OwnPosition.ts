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
    // Do not check whether the location service is on. If it is off, the device reports positions as soon as the user
    // switches it on.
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
   * Returns the position on which a map is centered when it opens. Undefined if it is unknown or abroad, because the
   * maps cover only one country.
   */
  async findInitialPosition(options?: { isExact: boolean }): Promise<GeoPoint | undefined> {
    if (!this.point) {
      const request = LocationService.instance.positionOnMap(options);
      const response = request.then((position) => position && !this.point && this.setPoint(position));
      // Also accept a position from `watchPosition`. While that is active, some browsers do not answer other position
      // requests until the user moves.
      await Promise.race([response, when(() => this.point !== undefined)]);
    }
    return this.point && isInCountry(this.point) ? this.point : undefined;
  }

  /**
   * Finds the user's position after a tap on the position button. If that fails, a message explains why. The message is
   * left out if the map is hidden or `isWanted` returns false, for example because the user has moved the map.
   */
  async find(isWanted: () => boolean): Promise<GeoPoint | undefined> {
    const location = LocationService.instance;
    const isStillWanted = () => isWanted() && this.#isMapVisible();
    const knownPosition = location.isLocationAvailable && this.point;
    const position = knownPosition || (await location.askForPosition({ isWanted: isStillWanted }));
    if (!position || isInCountry(position)) return position;
    // The maps cover only one country, so they cannot show a position abroad.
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
