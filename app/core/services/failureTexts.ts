import { network } from '#platform/network.ts';
import { hasErrorCode } from '#wire/documents.ts';
import type { TextKey } from '../localization/texts/keys.ts';

/** Texts that tell the user about a failure: no network, a text that is too long, or a general error. */
export function failureTexts(error?: unknown): { title: TextKey; description: TextKey } {
  if (hasErrorCode(error, 'too-long')) return { title: 'text_too_long', description: 'text_too_long_message' };
  const canBeNetwork = error === undefined || hasErrorCode(error, 'offline');
  return canBeNetwork && network.isOffline
    ? { title: 'no internet connction', description: 'please_check_your_internet_connection' }
    : { title: 'something_wrong', description: 'something_wrong_msg' };
}
