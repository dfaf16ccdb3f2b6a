import { createAtom } from 'mobx';
import { isArabic } from './language.ts';
import { numberIn } from './numbers.ts';
import { tr } from './tr.ts';

/** Western digits and months in both languages, which a browser left to itself does not take for Arabic. */
const intlLocale = () => (isArabic() ? 'ar-u-ca-gregory-nu-latn' : 'en');

/**
 * Writes a date, or the time from one to another, in the present language. To make a format takes some hundred times as long
 * as to use it.
 */
function written(options: Intl.DateTimeFormatOptions): (date: Date, last?: Date) => string {
  const formats = new Map<string, Intl.DateTimeFormat>();
  return (date, last) => {
    const locale = intlLocale();
    const format = formats.get(locale) ?? new Intl.DateTimeFormat(locale, options);
    formats.set(locale, format);
    return last ? format.formatRange(date, last) : format.format(date);
  };
}

/** Such as "May 2024". */
export const monthAndYear = written({ year: 'numeric', month: 'long' });

/** Such as "1981 – 1982". */
export const inYears = written({ year: 'numeric' });

/** Such as "Nov – Dec 1981". */
export const inMonths = written({ year: 'numeric', month: 'short' });

const monthName = written({ month: 'long' });

/** Writes full dates. What is to stand beside each of them, such as the day in another calendar, belongs here. */
const full =
  (arabic: string, english = arabic) =>
  (date: Date): string => {
    const numbers: Record<string, number> = { y: date.getFullYear(), M: date.getMonth() + 1, d: date.getDate() };
    return (isArabic() ? arabic : english).replace(/y+|M+|d+/g, (part) =>
      part === 'MMMM' ? monthName(date) : `${numbers[part.charAt(0)]}`.padStart(part.length, '0'),
    );
  };

export const shortDate = full('yyyy/MM/dd', 'dd/MM/yyyy');
export const longDate = full('d MMMM yyyy', 'MMMM d, yyyy');
export const spacedDate = full('dd / MMMM / yyyy', 'yyyy / MMMM / dd');
export const plainDate = full('yyyy-MM-dd');
export const dayAndMonth = full('d/M');

/** Such as "2024-05-31 15:07". */
export const plainDateAndTime = (date: Date) => `${plainDate(date)} ${date.toTimeString().slice(0, 5)}`;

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

/** "Today", "Yesterday", or such as "May 31, 2024". What a fast clock puts into the future is of today. */
export function dayText(date: Date, now = presentTime()): string {
  const startOf = (daysAgo: number) => new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo);
  if (date >= startOf(0)) return tr('the_today');
  return date >= startOf(1) ? tr('yesterday') : longDate(date);
}
