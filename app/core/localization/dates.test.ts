import { autorun } from 'mobx';
import { afterEach, expect, test, vi } from 'vitest';
import { dayText, durationText, longDate, monthAndYear, shortDate, timeAgo, timeOfDay, weekday } from './dates.ts';
import { language } from './language.ts';

afterEach(() => language.change('ar_SA'));

const now = new Date(2024, 4, 31, 12);
const minutes = 60_000;
const days = 24 * 60 * minutes;

test.each([
  [-5 * minutes, 'now', 'الآن'],
  [59_000, 'now', 'الآن'],
  [minutes, '1 minute ago', 'قبل دقيقة واحدة'],
  [119 * minutes, '1 hour ago', 'قبل ساعة واحدة'],
  [2 * days, '2 days ago', 'قبل يومين'],
  [3 * days, '3 days ago', 'قبل 3 أيام'],
  [29 * days, '29 days ago', 'قبل 29 يومًا'],
  [364 * days, '12 months ago', 'قبل 12 شهرًا'],
  [800 * days, '2 years ago', 'قبل سنتين'],
])('%i ms ago is shown as "%s" in English and "%s" in Arabic', async (elapsedMs, english, arabic) => {
  const date = new Date(now.getTime() - elapsedMs);
  await language.change('en_US');
  expect(timeAgo(date, now)).toBe(english);
  await language.change('ar_SA');
  expect(timeAgo(date, now)).toBe(arabic);
});

test.each([
  ['1', 'year', '1 year', 'سنة'],
  ['2', 'year', '2 years', 'سنتان'],
  [5, 'year', '5 years', '5 سنوات'],
  [300, 'month', '300 months', '300 شهر'],
  ['٣', 'month', '3 months', '3 أشهر'],
  ['حتى 5 سنوات', 'year', 'حتى 5 سنوات', 'حتى 5 سنوات'],
] as const)(
  'a duration of "%s" in the unit %s is shown as "%s" in English and "%s" in Arabic',
  async (time, unit, english, arabic) => {
    expect(durationText(time, unit)).toBe(arabic);
    await language.change('en_US');
    expect(durationText(time, unit)).toBe(english);
  },
);

test.each([
  [new Date(2024, 5, 1, 0, 1), 'Today', 'اليوم'],
  [new Date(2024, 4, 31), 'Today', 'اليوم'],
  [new Date(2024, 4, 30, 23, 59), 'Yesterday', 'أمس'],
  [new Date(2024, 4, 30), 'Yesterday', 'أمس'],
  [new Date(2024, 4, 29, 23, 59), 'May 29, 2024', '29 مايو 2024'],
])('the day of %s is shown as "%s" in English and "%s" in Arabic', async (date, english, arabic) => {
  expect(dayText(date, now)).toBe(arabic);
  await language.change('en_US');
  expect(dayText(date, now)).toBe(english);
});

test('a relative time updates while it is shown', () => {
  vi.useFakeTimers({ now });
  const shown: string[] = [];
  const stop = autorun(() => shown.push(timeAgo(now)));
  vi.advanceTimersByTime(2 * minutes);
  stop();
  vi.useRealTimers();
  expect([...new Set(shown)]).toEqual(['الآن', 'قبل دقيقة واحدة', 'قبل دقيقتين']);
});

test('a short date starts with the year in Arabic and with the day in English', async () => {
  expect(shortDate(new Date(2024, 4, 3))).toBe('2024/05/03');
  await language.change('en_US');
  expect(shortDate(new Date(2024, 4, 3))).toBe('03/05/2024');
});

test('names of months and weekdays are translated, and digits are Western in both languages', async () => {
  const date = new Date(2024, 4, 3, 15, 7);
  const texts = () => [longDate, monthAndYear, weekday, timeOfDay].map((text) => text(date).replace(/\s/g, ' '));
  expect(texts()).toEqual(['3 مايو 2024', 'مايو 2024', 'الجمعة', '03:07 م']);
  await language.change('en_US');
  expect(texts()).toEqual(['May 3, 2024', 'May 2024', 'Fri', '03:07 PM']);
});
