import { newId } from '#wire/newId.ts';
import { preferences } from './preferences.ts';

/** The same at each visit of this browser. */
export function deviceId(): string {
  const id = preferences.get('device_id') ?? newId(32);
  preferences.set('device_id', id);
  return id;
}
