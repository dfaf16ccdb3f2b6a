import { location, PositionError } from '#platform/location.ts';
import type { GeoPoint } from '#wire/values.ts';
import type { Live } from '../data/live.ts';

/** Denied for ever: the browser remembers the refusal and does not ask again. */
export type LocationPermission = 'granted' | 'denied' | 'deniedForever';

export class LocationRepo {
  static readonly instance = new LocationRepo();

  /** Asks the person where they have not decided yet. Unless it is patient, no answer within some seconds is a refusal. */
  async requestLocationPermission({ isPatient = false } = {}): Promise<LocationPermission> {
    if (!location.isSupported()) return 'deniedForever';
    const remembered = await decided();
    if (remembered) return remembered;
    try {
      // Browsers have no other way of asking than to look for the position.
      await location.position({ isExact: false, isPatient });
      return 'granted';
    } catch (error) {
      const isAllowed = error instanceof PositionError && error.reason === 'unknown';
      return (await decided()) ?? (isAllowed ? 'granted' : 'denied');
    }
  }

  /** A browser does not tell whether the device's location service is switched on, only that it can ask it. */
  async locationServiceEnabled(): Promise<boolean> {
    return location.isSupported();
  }

  /** Where the person is now; fails when that cannot be found out within some seconds. A rough answer comes sooner. */
  getLocation({ isExact = true } = {}): Promise<GeoPoint> {
    return location.position({ isExact });
  }

  /** Where the person is, again whenever they have moved. */
  getLocationStream(): Live<GeoPoint> {
    return { listen: (next) => location.follow(next) };
  }
}

async function decided(): Promise<LocationPermission | undefined> {
  const state = await location.permission();
  if (state === 'granted') return 'granted';
  return state === 'denied' ? 'deniedForever' : undefined;
}
