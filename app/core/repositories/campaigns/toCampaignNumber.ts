import { getEnglishNumbersFromArabic } from '../../localization/numbers.ts';

/**
 * Converts a typed advertisement number to its stored form, "RL00" and digits. Some users type the prefix although the
 * input already shows it, or the "#" from the advertisement's card.
 */
export function toCampaignNumber(typed: string): string {
  const number = getEnglishNumbersFromArabic(typed).replace(/\s/g, '').toUpperCase();
  return `RL00${number.replace(/^(?:RL00|#)+/, '')}`;
}
