// What the services can change on the campaign page without a new build. A value that is missing or broken costs only
// what it stands for.

import { logFailure } from '#core/data/logFailure.ts';
import type { CategoryType } from '#core/models/enumerations.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';

/** They are read again when a page opens, unless that has just happened. */
export async function refreshRemoteValues(): Promise<void> {
  await remoteConfig.fetch({ olderThanSeconds: 5 }).catch((error) => logFailure('remote values', error));
}

/** Some stores let no app offer funding. */
export function hidesFunding(): boolean {
  return !String(JSON.stringify(decoded('appleHide'))).includes('false');
}

/** The number that stands for all advertisers of such a category; absent while each has their own. */
export function unifiedNumber(type: CategoryType): string | undefined {
  const isActive = remoteConfig.text(`unified_number_is_active_${type}`)?.trim() === 'true';
  return (isActive && remoteConfig.text('unified_number')?.trim()) || undefined;
}

/** The lines that a shared text begins with. */
export function shareCaptions(language: 'ar' | 'en'): string[] {
  const { hashTags, captions } = Object(decoded(`social_share_caption_${language}`));
  return [hashTags, captions].flat().filter((line) => typeof line === 'string' && line !== '');
}

export const storeLocator = () => remoteConfig.text('store_locator_url') ?? '';

function decoded(key: string): unknown {
  try {
    return JSON.parse(remoteConfig.text(key) ?? '');
  } catch {
    return undefined;
  }
}
