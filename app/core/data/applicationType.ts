import type { ApplicationType } from '../models/enumerations.ts';

let currentType: ApplicationType = 'user';

/** Whether this is the app for users or the app for service providers. */
export function applicationType(): ApplicationType {
  return currentType;
}

/** Must be called before anything else. The type stays the same until the app is closed. */
export function setApplicationType(type: ApplicationType): void {
  currentType = type;
}
