// What people type of an advertisement, as it is stored.

import { getEnglishNumbersFromArabic } from '../../localization/numbers.ts';

/** "RL00" and a number. Some type the beginning too, though it is there already. */
export function storedNumber(typed: string): string {
  const number = getEnglishNumbersFromArabic(typed).replace(/\s/g, '').toUpperCase();
  return `RL00${number.replace(/^(?:RL00)+/, '')}`;
}

/** "+966" and the number without its zero, however it was dialled. Absent without any digits of its own. */
export function storedPhone(typed: string): string | undefined {
  const digits = getEnglishNumbersFromArabic(typed).replace(/\D/g, '');
  const number = digits.replace(/^(?:0*966)*0*/, '');
  return number === '' ? undefined : `+966${number}`;
}
