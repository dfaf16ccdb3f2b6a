// Reads the remote settings for the page of an advertisement. Administrators can change them at any time. A missing or
// invalid value affects only the part of the page that uses it.

import { logFailure } from '#core/data/logFailure.ts';
import type { CategoryType } from '#core/models/enumerations.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';

/** Fetches the remote settings, unless they were fetched in the last 5 seconds. */
export async function refreshRemoteValues(): Promise<void> {
  await remoteConfig.fetch({ olderThanSeconds: 5 }).catch((error) => logFailure('remote values', error));
}

/**
 * Whether to hide funding (property loans), which some app stores do not allow. Funding is shown only if the remote
 * setting `appleHide` is valid JSON that contains `false`.
 */
export function isFundingHidden(): boolean {
  return !String(JSON.stringify(parseRemoteValue('appleHide'))).includes('false');
}

/** The phone number that all advertisements of this type share. Undefined if each advertiser uses their own number. */
export function unifiedNumber(type: CategoryType): string | undefined {
  const isActive = remoteConfig.text(`unified_number_is_active_${type}`)?.trim() === 'true';
  return (isActive && remoteConfig.text('unified_number')?.trim()) || undefined;
}

/** Returns the first lines of the message with which users share an advertisement: hashtags and captions. */
export function shareCaptions(language: 'ar' | 'en'): string[] {
  const { hashTags, captions } = Object(parseRemoteValue(`social_share_caption_${language}`));
  return [hashTags, captions].flat().filter((line) => typeof line === 'string' && line !== '');
}

export const storeLocator = () => remoteConfig.text('store_locator_url') ?? '';

function parseRemoteValue(key: string): unknown {
  try {
    return JSON.parse(remoteConfig.text(key) ?? '');
  } catch {
    return undefined;
  }
}
