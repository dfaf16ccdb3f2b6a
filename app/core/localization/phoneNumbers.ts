import { getEnglishNumbersFromArabic } from './numbers.ts';

/** The longest number of this country, with the zero in front or as a number that is free of charge. */
const longestHere = 10;

/**
 * "+966512345678", however the number was typed; absent without any digits of its own. Some write this country's code in
 * front of a number that has one already.
 */
export function internationalPhone(typed: string): string | undefined {
  const text = getEnglishNumbersFromArabic(typed).replace(/[^\d+]/g, '');
  const beginning = /^[+0]*(?:966[+0]*)*/.exec(text)?.[0] ?? '';
  const number = text.slice(beginning.length).replaceAll('+', '');
  const isFromAbroad = /(?:\+|00)$/.test(beginning) || number.length > longestHere;
  return number ? `${isFromAbroad ? '+' : '+966'}${number}` : undefined;
}

/** "0512345678" of a number of this country. */
export function nationalPhone(typed: string): string | undefined {
  const [, number] = /^\+966(.+)/.exec(internationalPhone(typed) ?? '') ?? [];
  return number && `0${number}`;
}
