import { network } from '#platform/network.ts';
import { hasErrorCode, ServiceError } from '#wire/documents.ts';
import { type ErrorRow, errorCodes } from '#wire/errorCodes.ts';
import type { TextKey } from '../localization/texts/keys.ts';

/** Texts to show after a failure. Some error codes have their own texts. All other failures get general texts. */
export function failureTexts(error?: unknown): { title: TextKey; description?: TextKey | undefined } {
  const { title, description }: Partial<ErrorRow<TextKey>> =
    error instanceof ServiceError ? errorCodes[error.code] : {};
  if (title) return { title, description };
  const canBeNetwork = error === undefined || hasErrorCode(error, 'offline');
  return canBeNetwork && network.isOffline
    ? { title: 'no internet connction', description: 'please_check_your_internet_connection' }
    : { title: 'something_wrong', description: 'something_wrong_msg' };
}
