import { makeAutoObservable, observableRef, reaction } from 'mobx';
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
   * For somebody who wants to see where they are. While the dot follows them, some browsers answer a further question only
   * when they have moved. Whoever has turned to something else is not told that it cannot be found out.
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
