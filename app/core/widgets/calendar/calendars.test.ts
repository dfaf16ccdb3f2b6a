import { expect, test } from 'vitest';
import { gregorian, hijri } from './calendars.ts';

test('Hijri months have the length and the first weekday of the Umm al-Qura calendar', () => {
  // The expected values come from the published tables of the Umm al-Qura calendar.
  expect(hijri.weekdayOf({ year: 1300, month: 1, day: 1 })).toBe(0);
  expect([hijri.daysIn(1445, 9), hijri.weekdayOf({ year: 1445, month: 9, day: 1 })]).toEqual([30, 1]);
  const newYear = { year: 1446, month: 1, day: 1 };
  expect([hijri.weekdayOf(newYear), hijri.toDate(newYear)]).toEqual([0, new Date(2024, 6, 7)]);
});

test('each Hijri month begins on the day after the one before it', () => {
  for (let year = 1300; year < 1600; year++) {
    for (let month = 1; month < 12; month++) {
      const first = hijri.weekdayOf({ year, month, day: 1 });
      const next = hijri.weekdayOf({ year, month: month + 1, day: 1 });
      expect((first + hijri.daysIn(year, month)) % 7, `${year}/${month}`).toBe(next);
    }
  }
});

test('February of a leap year has 29 days', () => {
  expect([gregorian.daysIn(2024, 2), gregorian.daysIn(2100, 2), gregorian.daysIn(2025, 12)]).toEqual([29, 28, 31]);
});
