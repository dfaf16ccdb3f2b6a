import { isArabic } from '../../localization/language.ts';

/** A date in any calendar system, without time or time zone. Months are counted from 1. */
export interface CalendarDay {
  year: number;
  month: number;
  day: number;
}

/** A calendar system, such as Gregorian or Hijri. */
export interface Calendar {
  today(): CalendarDay;
  /** In the language of the app. */
  monthName(month: number): string;
  daysIn(year: number, month: number): number;
  /** 0 is Sunday. */
  weekdayOf(day: CalendarDay): number;
  /** The start of the day in local time. */
  toDate(day: CalendarDay): Date;
}

const dayMs = 86_400_000;

export const compareDays = (one: CalendarDay, other: CalendarDay) =>
  one.year - other.year || one.month - other.month || one.day - other.day;

/** Converts a `Date` to the Gregorian day in local time. */
export const toCalendarDay = (date: Date): CalendarDay => ({
  year: date.getFullYear(),
  month: date.getMonth() + 1,
  day: date.getDate(),
});

/** The start of a Gregorian day in local time. */
export const toDate = ({ year, month, day }: CalendarDay) => new Date(year, month - 1, day);

const language = () => (isArabic() ? 'ar' : 'en');

export const gregorian: Calendar = {
  today: () => toCalendarDay(new Date()),
  monthName: (month) =>
    new Intl.DateTimeFormat(`${language()}-u-ca-gregory`, { month: 'long', timeZone: 'UTC' }).format(
      Date.UTC(2024, month - 1),
    ),
  daysIn: (year, month) => new Date(Date.UTC(year, month, 0)).getUTCDate(),
  weekdayOf: ({ year, month, day }) => new Date(Date.UTC(year, month - 1, day)).getUTCDay(),
  toDate,
};

const hijriFormat = new Intl.DateTimeFormat('en-u-ca-islamic-umalqura-nu-latn', {
  timeZone: 'UTC',
  year: 'numeric',
  month: 'numeric',
  day: 'numeric',
});

/** Converts a day number to the Hijri date in the Umm al-Qura calendar. Day 0 is 1 January 1970. */
function toHijri(dayNumber: number): CalendarDay {
  const parts = hijriFormat.formatToParts(dayNumber * dayMs);
  const partValue = (type: string) => Number(parts.find((part) => part.type === type)?.value);
  return { year: partValue('year'), month: partValue('month'), day: partValue('day') };
}

/**
 * The first day of a Hijri month, in days since 1 January 1970. Estimates a day near the middle of the month from the
 * average length of a lunar month, and counts back from there.
 */
function hijriMonthStart(year: number, month: number): number {
  const calendarStart = -492_148;
  const middle = Math.round(calendarStart + ((year - 1) * 12 + month - 0.5) * 29.530588);
  return middle - toHijri(middle).day + 1;
}

/** The Umm al-Qura calendar. It is defined for the Hijri years 1300 to 1600, which are about 1882 to 2174. */
export const hijri: Calendar = {
  today() {
    const now = new Date();
    return toHijri(Date.UTC(now.getFullYear(), now.getMonth(), now.getDate()) / dayMs);
  },
  monthName: (month) =>
    new Intl.DateTimeFormat(`${language()}-u-ca-islamic-umalqura`, { month: 'long', timeZone: 'UTC' }).format(
      hijriMonthStart(1445, month) * dayMs,
    ),
  daysIn: (year, month) => (toHijri(hijriMonthStart(year, month) + 29).month === month ? 30 : 29),
  weekdayOf: ({ year, month, day }) => new Date((hijriMonthStart(year, month) + day - 1) * dayMs).getUTCDay(),
  toDate: ({ year, month, day }) => new Date(1970, 0, hijriMonthStart(year, month) + day),
};
