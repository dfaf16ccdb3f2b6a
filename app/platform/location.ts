// The position of this device, if the user has allowed the app to read it.

import { GeoPoint } from '#wire/values.ts';

/** The user denied access, the device found no position, or the permission prompt was not answered in time. */
type NoPosition = 'refused' | 'unknown' | 'unanswered';

export class PositionError extends Error {
  constructor(readonly reason: NoPosition) {
    super(`The position is not known: ${reason}.`);
  }
}

/** In milliseconds. The permission prompt can stay open forever and is not covered by the browser's `timeout`. */
const patience = 10_000;

export const location = {
  isSupported: () => Boolean(globalThis.navigator?.geolocation),

  /** The permission as remembered by the browser; absent if the browser does not tell. */
  async permission(): Promise<PermissionState | undefined> {
    try {
      return (await navigator.permissions.query({ name: 'geolocation' })).state;
    } catch {
      return undefined;
    }
  },

  /**
   * Asks the user for permission first if they have not decided yet. With `isPatient`, waits until they do. Fails with
   * a PositionError.
   */
  position({ isExact, isPatient = false }: { isExact: boolean; isPatient?: boolean }): Promise<GeoPoint> {
    return new Promise((resolve, reject) => {
      const fail = (reason: NoPosition) => reject(new PositionError(reason));
      if (!location.isSupported()) return fail('unknown');
      const waiting = isPatient ? undefined : setTimeout(fail, patience, 'unanswered');
      navigator.geolocation.getCurrentPosition(
        ({ coords: { latitude, longitude } }) => {
          clearTimeout(waiting);
          resolve(new GeoPoint(latitude, longitude));
        },
        ({ code, PERMISSION_DENIED }) => {
          clearTimeout(waiting);
          fail(code === PERMISSION_DENIED ? 'refused' : 'unknown');
        },
        { enableHighAccuracy: isExact, timeout: patience, maximumAge: 10_000 },
      );
    });
  },

  /** Calls `moved` with each new position until the returned function is called. Requires the permission. */
  follow(moved: (position: GeoPoint) => void): () => void {
    const { geolocation } = navigator;
    const watch = geolocation.watchPosition(
      ({ coords: { latitude, longitude } }) => moved(new GeoPoint(latitude, longitude)),
      // Ignore errors: the next reading may succeed.
      () => {},
      { enableHighAccuracy: true },
    );
    return () => geolocation.clearWatch(watch);
  },

  /** Whether the device can determine its position. False if location services are switched off in its settings. */
  isKnown(): Promise<boolean> {
    return location.position({ isExact: false }).then(
      () => true,
      () => false,
    );
  },

  /** Calls `changed` when the permission changes, and when the user returns, perhaps from the phone's settings. */
  async watch(changed: () => void): Promise<void> {
    const look = async () => {
      // Skip this while the user has not decided: reading the position would open the permission prompt.
      if (!globalThis.document?.hidden && /granted|denied/.test(String(await location.permission()))) changed();
    };
    globalThis.document?.addEventListener('visibilitychange', look);
    const permission = await globalThis.navigator?.permissions?.query({ name: 'geolocation' }).catch(() => undefined);
    permission?.addEventListener('change', look);
  },
};
