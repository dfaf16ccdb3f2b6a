// Remote settings of the campaign page, which can be changed without a new build. A missing or invalid value affects
// only the part of the page that uses it.

import { logFailure } from '#core/data/logFailure.ts';
import type { CategoryType } from '#core/models/enumerations.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';

/** Called whenever a campaign's page opens. Values that were fetched in the last 5 seconds are reused. */
export async function refreshRemoteValues(): Promise<void> {
  await remoteConfig.fetch({ olderThanSeconds: 5 }).catch((error) => logFailure('remote values', error));
}

/**
 * Whether to hide funding, because some app stores do not accept apps that offer it. It is shown only if the setting is
 * valid JSON that contains `false`.
 */
export function isFundingHidden(): boolean {
  return !String(JSON.stringify(parseRemoteValue('appleHide'))).includes('false');
}

/** The common number for all advertisers in this type of category. Absent if each advertiser uses their own. */
export function unifiedNumber(type: CategoryType): string | undefined {
  const isActive = remoteConfig.text(`unified_number_is_active_${type}`)?.trim() === 'true';
  return (isActive && remoteConfig.text('unified_number')?.trim()) || undefined;
}

/** The first lines of a shared text. */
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
