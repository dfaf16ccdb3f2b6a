import { newId } from '#wire/newId.ts';
import { preferences } from './preferences.ts';

/** Returns an id that is created on the first call and then stays the same in this browser. */
export function deviceId(): string {
  const id = preferences.get('device_id') ?? newId(32);
  preferences.set('device_id', id);
  return id;
}

const { userAgent = '', maxTouchPoints = 0 } = globalThis.navigator ?? {};

/** iPads identify as Macs, but Macs have no touchscreen. */
export const isIos = /iPhone|iPad|iPod/.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1);

export const isAndroid = /Android/.test(userAgent);
