import { getEnglishNumbersFromArabic } from '../../localization/numbers.ts';

/** Converts a typed advertisement number to its stored form: "123", "#123" and "rl00123" become "RL00123". */
export function toCampaignNumber(typed: string): string {
  const number = getEnglishNumbersFromArabic(typed).replace(/\s/g, '').toUpperCase();
  return `RL00${number.replace(/^(?:RL00|#)+/, '')}`;
}
