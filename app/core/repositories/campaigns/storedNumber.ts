import { getEnglishNumbersFromArabic } from '../../localization/numbers.ts';

/**
 * The number of an advertisement as it is stored: "RL00" and digits. Some type the beginning too, though it is there already,
 * or the "#" that its card shows.
 */
export function storedNumber(typed: string): string {
  const number = getEnglishNumbersFromArabic(typed).replace(/\s/g, '').toUpperCase();
  return `RL00${number.replace(/^(?:RL00|#)+/, '')}`;
}
