import { isEnglish } from '../../localization/language.ts';
import type { FirestoreTicket } from '../../models/FirestoreTicket.ts';

/** Of a category or a type, in the present language. */
export function nameOf(choice: FirestoreTicket | undefined): string | undefined {
  return isEnglish() ? choice?.nameEn : choice?.nameAr;
}
