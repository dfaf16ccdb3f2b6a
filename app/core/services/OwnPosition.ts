import { makeAutoObservable, observableRef, reaction, when } from 'mobx';
import type { GeoPoint } from '#wire/values.ts';
import { LocationRepo } from '../repositories/LocationRepo.ts';
import { isInCountry } from '../widgets/map/isInCountry.ts';
import { FeedbackService } from './FeedbackService.tsx';
import { LocationService } from './LocationService.ts';

/** The dot on a map: where the person is, as far as they let the app know. It follows them while they see the map. */
export class OwnPosition {
  /** The latest one that is known. */
  point: GeoPoint | undefined;
  #end = () => {};
  #stop = () => {};
  readonly #isSeen: () => boolean;

  constructor(isSeen: () => boolean) {
    this.#isSeen = isSeen;
    makeAutoObservable(this, { point: observableRef }, { autoBind: true });
  }

  start(): void {
    // A device that does not know its position yet tells it once it is switched on.
    const isAllowed = () => LocationService.instance.permissionStatus === 'granted';
    this.#end = reaction(() => isAllowed() && this.#isSeen(), this.follow, { fireImmediately: true });
  }

  dispose(): void {
    this.#end();
    this.#stop();
  }

  move(point: GeoPoint): void {
    this.point = point;
  }

  /**
   * For a map that opens around the person. Absent where `positionOnMap` is. While the dot follows them, some browsers
   * answer a further question only when they have moved, so what it hears first counts.
   */
  async openAround(options?: { isExact: boolean }): Promise<GeoPoint | undefined> {
    if (!this.point) {
      const asked = LocationService.instance.positionOnMap(options);
      const answered = asked.then((position) => position && !this.point && this.move(position));
      await Promise.race([answered, when(() => this.point !== undefined)]);
    }
    return this.point && isInCountry(this.point) ? this.point : undefined;
  }

  /**
   * For somebody who wants to see where they are. What the dot knows is not asked for again. Whoever has turned to
   * something else is not told that it cannot be found out.
   */
  async find(isWanted: () => boolean): Promise<GeoPoint | undefined> {
    const location = LocationService.instance;
    const isStillWanted = () => isWanted() && this.#isSeen();
    const isKnown = location.isLocationAvailable && this.point;
    const position = isKnown || (await location.askForPosition({ isWanted: isStillWanted }));
    if (!position || isInCountry(position)) return position;
    // Maps end with the country, and would stop somewhere at its border.
    if (isStillWanted()) FeedbackService.instance.showErrorRawSnackBar({ title: 'outside_country', color: 'title' });
  }

  private follow(isSeen: boolean): void {
    this.#stop();
    this.#stop = isSeen ? LocationRepo.instance.getLocationStream().listen(this.hear) : () => {};
  }

  private hear(point: GeoPoint): void {
    this.move(point);
    LocationService.instance.noteAnswer();
  }
}
