import { useState } from 'react';
import { openSheet } from '../../navigation/navigation.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { type CalendarDay, gregorian, hijri } from './calendars.ts';
import { DatePicker } from './DatePicker.tsx';

function Example({ calendar, firstYear }: { calendar: typeof hijri; firstYear: number }) {
  const [day, setDay] = useState<CalendarDay>();
  const today = calendar.today();

  async function choose() {
    const earliest = { year: firstYear, month: 1, day: 1 };
    const picker = <DatePicker calendar={calendar} initialDay={day} minDate={earliest} maxDate={today} />;
    setDay((await openSheet<CalendarDay>(picker).result) ?? day);
  }

  return <UnfilledButton onClick={choose}>{day ? `${day.year} / ${day.month} / ${day.day}` : '—'}</UnfilledButton>;
}

export const Hijri = () => <Example calendar={hijri} firstYear={1300} />;
export const Gregorian = () => <Example calendar={gregorian} firstYear={1950} />;
