import { getEnglishNumbersFromArabic } from './numbers.ts';
import type { Typed } from './typedNumbers.ts';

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

/**
 * What stands in a field after somebody has typed, pasted or let the phone fill in a number. One that comes as a whole and
 * is too long with its beginning takes the field's own; one from abroad that does not fit is not taken. Cut to the length,
 * either would look like a whole number, and reach somebody else. Where the country stands in front, "0512345678" gets it.
 */
export function fittingPhone(
  before: string,
  typed: Typed,
  { as, maxLength }: { as: 'national' | 'international'; maxLength: number },
): Typed {
  const { text, caret } = typed;
  const number = getEnglishNumbersFromArabic(text).replace(/[^\d+]/g, '');
  const isOneKey = text.slice(0, Math.max(0, caret - 1)) + text.slice(caret) === before;
  const fits = number.length <= maxLength || isOneKey || text.length <= before.length;
  const lacksCountry = as === 'international' && /^05\d{8}$/.test(number);
  if (fits && !lacksCountry) return typed;
  const phone = as === 'national' ? nationalPhone(text) : internationalPhone(text)?.slice(1);
  const shown = phone && phone.length <= maxLength ? phone : before;
  return { text: shown, caret: shown.length };
}

/** What people write between the digits. */
const gap = '[ \\u00a0.-]?';
const digit = `${gap}(?:\\d|\\(\\d+\\))`;
const numbers = [
  `(?:\\+ ?|\\b00|\\b)966(?:${gap}(?:0|\\(0\\)))?(?:${digit}){9}`,
  `(?:\\+ ?|\\b00)(?:${digit}){8,14}`,
  `\\b0(?:${digit}){8,9}`,
  `\\(0\\d+\\)(?:${digit}){6,8}`,
  // Without a plus or a zero, only those of this country's companies: prices and areas have as many digits.
  `\\b(?:92${gap}0${gap}0(?:${digit}){5}|800(?:${digit}){7})\\b(?!${gap}(?:000|ريال|متر|م(?![ء-ي])))`,
];
const others = ['\\d:\\d\\d\\b', '\\b\\d\\d?[.-]\\d\\d?[.-]\\d{4}\\b', '\\w[/=]\\+?\\d+', '\\d[.,]\\d+'];
/** The group holds a phone number: times, dates, links and fractions are passed over. Only thousands begin with 000. */
const phone = new RegExp(`${others.join('|')}|((?!000)(?:${numbers.join('|')})\\b)`, 'g');

/** What looks like a phone number in a text, between what stands before and behind it. */
export function splitAtPhone(text: string): [before: string, phone: string, behind: string] | undefined {
  const all = getEnglishNumbersFromArabic(text).matchAll(phone);
  const found = [...all].find(([, number]) => number);
  if (!found) return undefined;
  const end = found.index + found[0].length;
  return [text.slice(0, found.index), text.slice(found.index, end), text.slice(end)];
}
