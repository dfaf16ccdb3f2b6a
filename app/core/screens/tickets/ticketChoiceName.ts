import { isEnglish } from '../../localization/language.ts';
import type { FirestoreTicket } from '../../models/FirestoreTicket.ts';

/** Name of a ticket category or type in the current language. */
export function ticketChoiceName(choice: FirestoreTicket | undefined): string | undefined {
  return isEnglish() ? choice?.nameEn : choice?.nameAr;
}
