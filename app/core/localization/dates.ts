import { createAtom } from 'mobx';
import { isArabic } from './language.ts';
import { numberIn } from './numbers.ts';

/** Western digits and months in both languages, which a browser left to itself does not take for Arabic. */
const intlLocale = () => (isArabic() ? 'ar-u-ca-gregory-nu-latn' : 'en');

/** 2024/05/31 in Arabic, 31/05/2024 in English. */
export function shortDate(date: Date): string {
  const year = String(date.getFullYear()).padStart(4, '0');
  const month = String(date.getMonth() + 1).padStart(2, '0');
  const day = String(date.getDate()).padStart(2, '0');
  return isArabic() ? `${year}/${month}/${day}` : `${day}/${month}/${year}`;
}

/** Such as "2024-05-31", in both languages. */
export function plainDate(date: Date): string {
  const [year, month, day] = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
  return [String(year).padStart(4, '0'), ...[month, day].map((part) => String(part).padStart(2, '0'))].join('-');
}

/** Such as "2024-05-31 15:07", in both languages. */
export function plainDateAndTime(date: Date): string {
  const time = [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':');
  return `${plainDate(date)} ${time}`;
}

/** Writes dates in the present language. To make a format takes some hundred times as long as to use it. */
function written(options: Intl.DateTimeFormatOptions): (date: Date) => string {
  const formats = new Map<string, Intl.DateTimeFormat>();
  return (date) => {
    const locale = intlLocale();
    const format = formats.get(locale) ?? new Intl.DateTimeFormat(locale, options);
    formats.set(locale, format);
    return format.format(date);
  };
}

/** Such as "May 31, 2024". */
export const longDate = written({ year: 'numeric', month: 'long', day: 'numeric' });

/** Such as "May 2024". */
export const monthAndYear = written({ year: 'numeric', month: 'long' });

/** Such as "May". */
export const monthName = written({ month: 'long' });

/** Such as "Fri". */
export const weekday = written({ weekday: 'short' });

/** Such as "F". */
export const weekdayLetter = written({ weekday: 'narrow' });

/** Such as "03:07 PM". */
export const timeOfDay = written({ hour: '2-digit', minute: '2-digit', hour12: true });

/** Such as "3 years": the noun follows the number. What is no number says itself what it means. */
export function lasting(time: string | number, unit: 'year' | 'month'): string {
  const count = numberIn(`${time}`);
  if (count === undefined) return `${time}`;
  return new Intl.NumberFormat(intlLocale(), { style: 'unit', unit, unitDisplay: 'long' }).format(count);
}

const units = [
  ['year', 365 * 86_400],
  ['month', 30 * 86_400],
  ['day', 86_400],
  ['hour', 3600],
  ['minute', 60],
] as const;

let ticking: ReturnType<typeof setInterval>;
const clock = createAtom(
  'clock',
  () => {
    ticking = setInterval(() => clock.reportChanged(), 30_000);
  },
  () => clearInterval(ticking),
);

/** Whoever draws a text from it draws it anew as time goes by. */
function presentTime(): Date {
  clock.reportObserved();
  return new Date();
}

/** Such as "3 days ago". What a fast clock puts into the future is now. */
export function timeAgo(date: Date, now = presentTime()): string {
  const seconds = (now.getTime() - date.getTime()) / 1000;
  const [unit, length] = units.find(([, length]) => seconds >= length) ?? ['second', Number.POSITIVE_INFINITY];
  const words = new Intl.RelativeTimeFormat(intlLocale(), { numeric: unit === 'second' ? 'auto' : 'always' });
  return words.format(-Math.floor(Math.max(seconds, 0) / length), unit);
}
