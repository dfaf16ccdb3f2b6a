import type { ApplicationType } from '../models/enumerations.ts';

let running: ApplicationType = 'user';

/** Whether this is the app for users or the app for service providers. */
export function applicationType(): ApplicationType {
  return running;
}

/** Must be called before anything else. The type stays the same until the app is closed. */
export function startAs(type: ApplicationType): void {
  running = type;
}
