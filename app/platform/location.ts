// The position of this device, if the user has allowed the app to read it.

import { GeoPoint } from '#wire/values.ts';

/** The user denied access, the device found no position, or the permission prompt was not answered in time. */
type PositionFailure = 'refused' | 'unknown' | 'unanswered';

export class PositionError extends Error {
  constructor(readonly reason: PositionFailure) {
    super(`The position is unknown: ${reason}.`);
  }
}

/**
 * Time limit for finding the position. The browser's own `timeout` only starts when the user has answered the
 * permission prompt, which can stay open forever. Therefore `position` also sets a timer, which starts immediately.
 */
const positionTimeoutMs = 10_000;

export const location = {
  isSupported: () => Boolean(globalThis.navigator?.geolocation),

  /** Returns "prompt" if the user has not decided yet. Undefined if the browser does not support this check. */
  async permission(): Promise<PermissionState | undefined> {
    try {
      return (await navigator.permissions.query({ name: 'geolocation' })).state;
    } catch {
      return undefined;
    }
  },

  /**
   * Returns the position, after asking for permission if necessary. With `waitsForPrompt`, there is no time limit for
   * the user's answer. Rejects with a PositionError.
   */
  position({ isExact, waitsForPrompt = false }: { isExact: boolean; waitsForPrompt?: boolean }): Promise<GeoPoint> {
    return new Promise((resolve, reject) => {
      const fail = (reason: PositionFailure) => reject(new PositionError(reason));
      if (!location.isSupported()) return fail('unknown');
      const timer = waitsForPrompt ? undefined : setTimeout(fail, positionTimeoutMs, 'unanswered');
      navigator.geolocation.getCurrentPosition(
        ({ coords: { latitude, longitude } }) => {
          clearTimeout(timer);
          resolve(new GeoPoint(latitude, longitude));
        },
        ({ code, PERMISSION_DENIED }) => {
          clearTimeout(timer);
          fail(code === PERMISSION_DENIED ? 'refused' : 'unknown');
        },
        { enableHighAccuracy: isExact, timeout: positionTimeoutMs, maximumAge: 10_000 },
      );
    });
  },

  /** Calls `onMove` until the returned function is called. Ignores errors, so request the location permission first. */
  follow(onMove: (position: GeoPoint) => void): () => void {
    const { geolocation } = navigator;
    const watchId = geolocation.watchPosition(
      ({ coords: { latitude, longitude } }) => onMove(new GeoPoint(latitude, longitude)),
      // Ignore errors: the next reading may succeed.
      () => {},
      { enableHighAccuracy: true },
    );
    return () => geolocation.clearWatch(watchId);
  },

  /** Whether the device can determine its position. False if location services are switched off in its settings. */
  canLocate(): Promise<boolean> {
    return location.position({ isExact: false }).then(
      () => true,
      () => false,
    );
  },

  /**
   * Calls `onChange` when the permission changes. Also calls it when the user returns to the app, because they may have
   * switched on location services in the phone's settings.
   */
  async watch(onChange: () => void): Promise<void> {
    const notifyIfDecided = async () => {
      // Do nothing while the app is hidden, because this function runs again when the user returns. Also do nothing
      // until the user has allowed or denied access, because `onChange` reads the position, which could open the
      // permission prompt.
      if (!globalThis.document?.hidden && /granted|denied/.test(String(await location.permission()))) onChange();
    };
    globalThis.document?.addEventListener('visibilitychange', notifyIfDecided);
    const permission = await globalThis.navigator?.permissions?.query({ name: 'geolocation' }).catch(() => undefined);
    permission?.addEventListener('change', notifyIfDecided);
  },
};
