// Whether the app may know where this device is, and whether the device knows it. Screens read the fields or react to
// them.

import { makeAutoObservable, runInAction } from 'mobx';
import { location } from '#platform/location.ts';
import type { GeoPoint } from '#wire/values.ts';
import { applicationType } from '../data/applicationType.ts';
import type { Opened } from '../navigation/Entry.ts';
import { type LocationPermission, LocationRepo } from '../repositories/LocationRepo.ts';
import { isInCountry } from '../widgets/map/isInCountry.ts';
import { FeedbackService } from './FeedbackService.tsx';

export class LocationService {
  static readonly instance = new LocationService();

  permissionStatus: LocationPermission | undefined;
  /** Whether the device finds its position. Absent before the first check, and while it may not be asked. */
  isOpenGps: boolean | undefined;
  #isWatching = false;
  #latest = 0;
  #answers = 0;
  #dialog: Opened | undefined;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get isLocationAvailable(): boolean {
    return this.permissionStatus === 'granted' && this.isOpenGps === true;
  }

  /** Asks the person once. From then on it follows what they change in the browser or the device's settings. */
  async initLocationStreamForUser(): Promise<void> {
    if (!this.#isWatching) location.watch(() => void this.checkLocationStatus());
    this.#isWatching = true;
    await this.checkLocationStatus();
  }

  /** The same for whoever has allowed it before. Nobody is asked. */
  async initIfAllowed(): Promise<void> {
    if ((await location.permission()) === 'granted') await this.initLocationStreamForUser();
  }

  /** The device has told its position to somebody who follows it. It may have been switched on just now. */
  noteAnswer(): void {
    this.#answers++;
    this.isOpenGps = true;
    this.#dialog?.close();
  }

  /** For a map that opens around the person. Absent abroad, where maps do not reach, and while it cannot be found out. */
  async positionOnMap({ isExact = true } = {}): Promise<GeoPoint | undefined> {
    const position = await LocationRepo.instance.getLocation({ isExact }).catch(() => undefined);
    return position && isInCountry(position) ? position : undefined;
  }

  /** The same, roughly. After so many milliseconds it counts as unknown, since somebody waits for it. */
  positionWithin(patience: number): Promise<GeoPoint | undefined> {
    const end = new Promise<undefined>((resolve) => setTimeout(resolve, patience));
    return Promise.race([this.positionOnMap({ isExact: false }), end]);
  }

  /**
   * For somebody who wants to see where they are. They may think about the browser's question for as long as they like.
   * When it cannot be found out, they are told what to do, as long as they still want it.
   */
  async askForPosition({ isWanted = (): boolean => true } = {}): Promise<GeoPoint | undefined> {
    const permission = await LocationRepo.instance.requestLocationPermission({ isPatient: true });
    const position = permission === 'granted' ? await LocationRepo.instance.getLocation().catch(() => {}) : undefined;
    // They may just have allowed it, or switched it on. From now on the dot on the map follows them.
    if (position && !this.isLocationAvailable) void this.initLocationStreamForUser();
    if (position || !isWanted()) return position ?? undefined;
    const reason = permission === 'granted' ? { title: 'please open gps service' } : {};
    FeedbackService.instance.showDeniedLocationDialog(reason);
  }

  /** The partner app cannot work without the position, and says so. */
  async checkLocationStatus({ showNoLocationDialog = true } = {}): Promise<void> {
    const check = ++this.#latest;
    const permission = await LocationRepo.instance.requestLocationPermission();
    if (check !== this.#latest) return;
    runInAction(() => {
      this.permissionStatus = permission;
      if (permission !== 'granted') this.isOpenGps = undefined;
    });
    if (permission === 'granted') {
      const answers = this.#answers;
      const isKnown = await location.isKnown();
      if (check !== this.#latest) return;
      runInAction(() => {
        this.isOpenGps = isKnown || answers !== this.#answers;
      });
    }
    if (this.isLocationAvailable) this.#dialog?.close();
    else if (showNoLocationDialog && applicationType() === 'provider')
      this.#dialog = FeedbackService.instance.showNoLocationServiceDialog();
  }
}
