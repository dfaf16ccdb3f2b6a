// Where this device is, as far as the person lets the app know.

import { GeoPoint } from '#wire/values.ts';

/** Refused by the person, unknown to the device, or the person has not answered the browser's question. */
type NoPosition = 'refused' | 'unknown' | 'unanswered';

export class PositionError extends Error {
  constructor(readonly reason: NoPosition) {
    super(`The position is not known: ${reason}.`);
  }
}

/** The browser's question can stay open for ever, and counts in none of its own limits. */
const patience = 10_000;

export const location = {
  isSupported: () => Boolean(globalThis.navigator?.geolocation),

  /** What the browser remembers of the person's answer; absent when it does not say. */
  async permission(): Promise<PermissionState | undefined> {
    try {
      return (await navigator.permissions.query({ name: 'geolocation' })).state;
    } catch {
      return undefined;
    }
  },

  /**
   * Asks the person first, where they have not decided yet, and can wait until they have. Fails with a PositionError.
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

  /** Tells each new position until the answer is called. For a device that may tell it. */
  follow(moved: (position: GeoPoint) => void): () => void {
    const { geolocation } = navigator;
    const watch = geolocation.watchPosition(
      ({ coords: { latitude, longitude } }) => moved(new GeoPoint(latitude, longitude)),
      // It may know the next one.
      () => {},
      { enableHighAccuracy: true },
    );
    return () => geolocation.clearWatch(watch);
  },

  /** Whether the device finds its position. One that is switched off in its settings does not. */
  isKnown(): Promise<boolean> {
    return location.position({ isExact: false }).then(
      () => true,
      () => false,
    );
  },

  /** Tells when the person has changed the permission, and when they come back to the page, perhaps from the settings. */
  async watch(changed: () => void): Promise<void> {
    const look = async () => {
      // While the person has not decided, looking would ask them.
      if (!globalThis.document?.hidden && /granted|denied/.test(String(await location.permission()))) changed();
    };
    globalThis.document?.addEventListener('visibilitychange', look);
    const permission = await globalThis.navigator?.permissions?.query({ name: 'geolocation' }).catch(() => undefined);
    permission?.addEventListener('change', look);
  },
};
