import { createAtom } from 'mobx';
import { isArabic } from './language.ts';
import { parseNumber } from './numbers.ts';
import { tr } from './tr.ts';

/** For Arabic, selects Western digits and the Gregorian calendar, because browsers may use others by default. */
const intlLocale = () => (isArabic() ? 'ar-u-ca-gregory-nu-latn' : 'en');

/**
 * Creates a function that formats a date, or a range of two dates, in the current language. The `Intl` formats are
 * cached, because creating one is about a hundred times slower than using it.
 */
function dateFormatter(options: Intl.DateTimeFormatOptions): (date: Date, end?: Date) => string {
  const formats = new Map<string, Intl.DateTimeFormat>();
  return (date, last) => {
    const locale = intlLocale();
    const format = formats.get(locale) ?? new Intl.DateTimeFormat(locale, options);
    formats.set(locale, format);
    return last ? format.formatRange(date, last) : format.format(date);
  };
}

/** For example "May 2024". */
export const monthAndYear = dateFormatter({ year: 'numeric', month: 'long' });

/** For example "1981 – 1982". */
export const yearRange = dateFormatter({ year: 'numeric' });

/** For example "Nov – Dec 1981". */
export const monthRange = dateFormatter({ year: 'numeric', month: 'short' });

const monthName = dateFormatter({ month: 'long' });

/** Creates a function that formats a date with the pattern of the current language, such as "dd/MM/yyyy". */
const fullDateFormatter =
  (arabic: string, english = arabic) =>
  (date: Date): string => {
    const numbers: Record<string, number> = { y: date.getFullYear(), M: date.getMonth() + 1, d: date.getDate() };
    return (isArabic() ? arabic : english).replace(/y+|M+|d+/g, (part) =>
      part === 'MMMM' ? monthName(date) : `${numbers[part.charAt(0)]}`.padStart(part.length, '0'),
    );
  };

export const shortDate = fullDateFormatter('yyyy/MM/dd', 'dd/MM/yyyy');
export const longDate = fullDateFormatter('d MMMM yyyy', 'MMMM d, yyyy');
export const spacedDate = fullDateFormatter('dd / MMMM / yyyy', 'yyyy / MMMM / dd');
export const isoDate = fullDateFormatter('yyyy-MM-dd');
export const dayAndMonth = fullDateFormatter('d/M');

/** For example "2024-05-31 15:07". */
export const plainDateAndTime = (date: Date) => `${isoDate(date)} ${date.toTimeString().slice(0, 5)}`;

/** For example "Fri". */
export const weekday = dateFormatter({ weekday: 'short' });

/** For example "F". */
export const weekdayLetter = dateFormatter({ weekday: 'narrow' });

/** For example "03:07 PM". */
export const timeOfDay = dateFormatter({ hour: '2-digit', minute: '2-digit', hour12: true });

/** For example "31/05/2024 - 03:07 PM". */
export const shortDateAndTime = (date: Date) => `${shortDate(date)} - ${timeOfDay(date)}`;

/**
 * For example "3 years", with the plural form that fits the number. Text that is not a number is returned unchanged.
 */
export function durationText(time: string | number, unit: 'year' | 'month'): string {
  const count = parseNumber(`${time}`);
  if (count === undefined) return `${time}`;
  return new Intl.NumberFormat(intlLocale(), { style: 'unit', unit, unitDisplay: 'long' }).format(count);
}

const unitLengths = [
  ['year', 365 * 86_400],
  ['month', 30 * 86_400],
  ['day', 86_400],
  ['hour', 3600],
  ['minute', 60],
] as const;

let timer: ReturnType<typeof setInterval>;
const clockAtom = createAtom(
  'clock',
  () => {
    timer = setInterval(() => clockAtom.reportChanged(), 30_000);
  },
  () => clearInterval(timer),
);

/** The current time. MobX observers that read it are updated every 30 seconds. */
function currentTime(): Date {
  clockAtom.reportObserved();
  return new Date();
}

/** For example "3 days ago". Returns "now" for a future date, which comes from a device whose clock is fast. */
export function timeAgo(date: Date, now = currentTime()): string {
  const seconds = (now.getTime() - date.getTime()) / 1000;
  const [unit, length] = unitLengths.find(([, length]) => seconds >= length) ?? ['second', Number.POSITIVE_INFINITY];
  const format = new Intl.RelativeTimeFormat(intlLocale(), { numeric: unit === 'second' ? 'auto' : 'always' });
  return format.format(-Math.floor(Math.max(seconds, 0) / length), unit);
}

/**
 * "Today", "Yesterday" or a date such as "May 31, 2024". Also returns "Today" for a future date, which comes from a
 * device whose clock is fast.
 */
export function dayText(date: Date, now = currentTime()): string {
  const startOf = (daysAgo: number) => new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo);
  if (date >= startOf(0)) return tr('the_today');
  return date >= startOf(1) ? tr('yesterday') : longDate(date);
}
