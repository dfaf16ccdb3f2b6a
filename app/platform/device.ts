import { newId } from '#wire/newId.ts';
import { preferences } from './preferences.ts';

/** The same at each visit of this browser. */
export function deviceId(): string {
  const id = preferences.get('device_id') ?? newId(32);
  preferences.set('device_id', id);
  return id;
}

const { userAgent = '', maxTouchPoints = 0 } = globalThis.navigator ?? {};

/** An iPad says that it is a Mac, but no Mac is touched. */
export const isIos = /iPhone|iPad|iPod/.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1);

export const isAndroid = /Android/.test(userAgent);
