import { afterEach, expect, test, vi } from 'vitest';
import { dayInRiyadh, startOfDayInRiyadh } from './days.ts';

afterEach(() => vi.unstubAllEnvs());

test.each(['America/New_York', 'Asia/Riyadh', 'Asia/Dubai', 'Pacific/Auckland'])(
  'dayInRiyadh and startOfDayInRiyadh return the same day when the phone is in the time zone %s',
  (zone) => {
    vi.stubEnv('TZ', zone);
    const stored = new Date('2026-12-30T21:00:00Z');
    expect(dayInRiyadh(stored)).toEqual(new Date(2026, 11, 31));
    // Not every stored timestamp is the start of a day.
    expect(dayInRiyadh(new Date('2026-12-31T20:30:00Z'))).toEqual(new Date(2026, 11, 31));
    expect(startOfDayInRiyadh(new Date(2026, 11, 31))).toEqual(stored);
  },
);
