import { openSheet } from '#core/navigation/navigation.ts';
import { type CalendarDay, compareDays, gregorian, toCalendarDay, toDate } from '#core/widgets/calendar/calendars.ts';
import { DatePicker } from '#core/widgets/calendar/DatePicker.tsx';
import { dayInRiyadh, startOfDayInRiyadh } from '#core/widgets/calendar/days.ts';

const earliest: CalendarDay = { year: 1950, month: 1, day: 1 };
const farAhead: CalendarDay = { year: 2030, month: 1, day: 1 };

/**
 * Lets the user pick a day. Returns the start of that day in Riyadh time, or undefined if the user closes the calendar.
 */
export async function askForDay(initialDate?: Date): Promise<Date | undefined> {
  const today = gregorian.today();
  const inAYear = { ...today, year: today.year + 1 };
  const latest = compareDays(inAYear, farAhead) > 0 ? inAYear : farAhead;
  const initialDay = initialDate && toCalendarDay(dayInRiyadh(initialDate));
  const picker = <DatePicker calendar={gregorian} initialDay={initialDay} minDate={earliest} maxDate={latest} />;
  const day = await openSheet<CalendarDay>(picker).result;
  return day && startOfDayInRiyadh(toDate(day));
}
