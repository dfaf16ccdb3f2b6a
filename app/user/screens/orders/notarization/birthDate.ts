// Converts dates of birth to and from the text that orders store: a Hijri date, formatted for the app language.

import { isArabic } from '#core/localization/language.ts';
import { getEnglishNumbersFromArabic } from '#core/localization/numbers.ts';
import type { CalendarDay } from '#core/widgets/calendar/calendars.ts';

const arabicDigits = (text: string) => text.replace(/\d/g, (digit) => String.fromCharCode(0x0660 + Number(digit)));

/** Returns a text such as "١٤٠٥/٣/٥" in Arabic or "5/3/1405" in English. */
export function birthDateText({ year, month, day }: CalendarDay): string {
  return isArabic() ? arabicDigits(`${year}/${month}/${day}`) : `${day}/${month}/${year}`;
}

export function readBirthDate(text: string): CalendarDay | undefined {
  const parts = getEnglishNumbersFromArabic(text).split('/').map(Number);
  const [year, month, day] = (parts[0] ?? 0) > 31 ? parts : parts.reverse();
  return year && month && day ? { year, month, day } : undefined;
}
