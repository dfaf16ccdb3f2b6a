// Asks for permission to use the device's position, and tells screens whether the position is available.

import { makeAutoObservable, runInAction } from 'mobx';
import { location } from '#platform/location.ts';
import type { GeoPoint } from '#wire/values.ts';
import { applicationType } from '../data/applicationType.ts';
import { withTimeout } from '../data/withTimeout.ts';
import type { EntryHandle } from '../navigation/Entry.ts';
import { type LocationPermission, LocationRepo } from '../repositories/LocationRepo.ts';
import { isInCountry } from '../widgets/map/isInCountry.ts';
import { FeedbackService } from './FeedbackService.tsx';

export class LocationService {
  static readonly instance = new LocationService();

  permissionStatus: LocationPermission | undefined;
  /** Whether the device can determine its position. Undefined before the first check and without permission. */
  isOpenGps: boolean | undefined;
  #isWatching = false;
  #latestCheck = 0;
  #positionCount = 0;
  #dialog: EntryHandle | undefined;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get isLocationAvailable(): boolean {
    return this.permissionStatus === 'granted' && this.isOpenGps === true;
  }

  /**
   * Asks for permission to use the position, and checks whether the device can determine it. Checks again whenever the
   * user may have changed the settings of the browser or device.
   */
  async initLocationStreamForUser(): Promise<void> {
    if (!this.#isWatching) location.watch(() => void this.checkLocationStatus());
    this.#isWatching = true;
    await this.checkLocationStatus();
  }

  /** Like `initLocationStreamForUser`, but only if the user has granted permission before. Never asks for it. */
  async initIfAllowed(): Promise<void> {
    if ((await location.permission()) === 'granted') await this.initLocationStreamForUser();
  }

  /**
   * Records that the location service is on, and closes the dialog that asks the user to switch it on. Call this
   * whenever the device reports a position.
   */
  onPositionReported(): void {
    this.#positionCount++;
    this.isOpenGps = true;
    this.#dialog?.close();
  }

  /** The user's position, for centering a map. Undefined when unknown or abroad, because the maps cover one country. */
  async positionOnMap({ isExact = true } = {}): Promise<GeoPoint | undefined> {
    const position = await LocationRepo.instance.getLocation({ isExact }).catch(() => undefined);
    return position && isInCountry(position) ? position : undefined;
  }

  /** Returns an approximate position for centering a map. Undefined if none is found within `timeoutMs`. */
  positionWithTimeout(timeoutMs: number): Promise<GeoPoint | undefined> {
    return withTimeout(this.positionOnMap({ isExact: false }), timeoutMs);
  }

  /**
   * Finds the user's position after a tap on the position button. If that fails, a dialog explains what to do. The
   * dialog is left out if `isWanted` returns false, for example because the user has moved the map in the meantime.
   */
  async askForPosition({ isWanted = (): boolean => true } = {}): Promise<GeoPoint | undefined> {
    const permission = await LocationRepo.instance.requestLocationPermission({ waitsForPrompt: true });
    const position = permission === 'granted' ? await LocationRepo.instance.getLocation().catch(() => {}) : undefined;
    // The user may have just granted permission or switched on the location service. Start updating the dot on the map.
    if (position && !this.isLocationAvailable) void this.initLocationStreamForUser();
    if (position || !isWanted()) return position ?? undefined;
    const reason = permission === 'granted' ? { title: 'please open gps service' } : {};
    FeedbackService.instance.showDeniedLocationDialog(reason);
  }

  /**
   * Checks whether the position is available. If it is not, the app for service providers shows a dialog, because it
   * needs the position.
   */
  async checkLocationStatus({ showNoLocationDialog = true } = {}): Promise<void> {
    const check = ++this.#latestCheck;
    const permission = await LocationRepo.instance.requestLocationPermission();
    if (check !== this.#latestCheck) return;
    runInAction(() => {
      this.permissionStatus = permission;
      if (permission !== 'granted') this.isOpenGps = undefined;
    });
    if (permission === 'granted') {
      const positionCount = this.#positionCount;
      const isKnown = await location.canLocate();
      if (check !== this.#latestCheck) return;
      runInAction(() => {
        this.isOpenGps = isKnown || positionCount !== this.#positionCount;
      });
    }
    if (this.isLocationAvailable) this.#dialog?.close();
    else if (showNoLocationDialog && applicationType() === 'provider')
      this.#dialog = FeedbackService.instance.showNoLocationServiceDialog();
  }
}
