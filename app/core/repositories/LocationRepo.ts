import { location, PositionError } from '#platform/location.ts';
import type { GeoPoint } from '#wire/values.ts';
import type { Subscribable } from '../data/subscribable.ts';

/** "deniedForever" means that the browser remembers the refusal and does not ask again. */
export type LocationPermission = 'granted' | 'denied' | 'deniedForever';

export class LocationRepo {
  static readonly instance = new LocationRepo();

  /**
   * Asks the user for permission if they have not decided yet. Without `waitsForPrompt`, the result is "denied" if they
   * do not answer within a few seconds.
   */
  async requestLocationPermission({ waitsForPrompt = false } = {}): Promise<LocationPermission> {
    if (!location.isSupported()) return 'deniedForever';
    const earlierDecision = await readDecision();
    if (earlierDecision) return earlierDecision;
    try {
      // Browsers only ask for permission when the position is requested.
      await location.position({ isExact: false, waitsForPrompt });
      return 'granted';
    } catch (error) {
      const isAllowed = error instanceof PositionError && error.reason === 'unknown';
      return (await readDecision()) ?? (isAllowed ? 'granted' : 'denied');
    }
  }

  /** Only checks whether the browser supports geolocation. The device's location services may still be off. */
  async locationServiceEnabled(): Promise<boolean> {
    return location.isSupported();
  }

  /**
   * Returns the user's position. Throws if it is not found within a few seconds. If `isExact` is false, the position is
   * found faster but can be less exact.
   */
  getLocation({ isExact = true } = {}): Promise<GeoPoint> {
    return location.position({ isExact });
  }

  /** Emits the user's position whenever it changes. */
  getLocationStream(): Subscribable<GeoPoint> {
    return { subscribe: (next) => location.follow(next) };
  }
}

async function readDecision(): Promise<LocationPermission | undefined> {
  const state = await location.permission();
  if (state === 'granted') return 'granted';
  return state === 'denied' ? 'deniedForever' : undefined;
}
