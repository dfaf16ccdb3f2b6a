import type { ApplicationType } from '../models/enumerations.ts';

let running: ApplicationType = 'user';

/** Which of the two apps this is. */
export function applicationType(): ApplicationType {
  return running;
}

/** Before anything else; it stays for the whole run. */
export function startAs(type: ApplicationType): void {
  running = type;
}
