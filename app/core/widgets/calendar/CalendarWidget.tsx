import clsx from 'clsx';
import { useState } from 'react';
import { Timestamp } from '#wire/values.ts';
import { longDate } from '../../localization/dates.ts';
import { tr } from '../../localization/tr.ts';
import styles from './CalendarWidget.module.css';
import { addDays, dayInRiyadh, startOfDayInRiyadh } from './days.ts';
import { MonthCalendar } from './MonthCalendar.tsx';

interface Props {
  /** Days that are already taken. They are shown in blue and cannot be picked. */
  reservedDays: readonly Timestamp[];
  /**
   * Days picked by the user, in the order of picking. They are shown in red. Each timestamp is the start of the day in
   * Riyadh.
   */
  addedDays?: readonly Timestamp[];
  /** Called with the new value of `addedDays`. If absent, the calendar is read-only. */
  onChange?: (addedDays: Timestamp[]) => void;
}

const maxDaysFromToday = 360;

const dayKey = (date: Date) => date.toDateString();
const storedDayKey = (date: Timestamp) => dayKey(dayInRiyadh(date.toDate()));

/** A month calendar in Riyadh time. It shows which days are taken and lets the user pick others. */
export function CalendarWidget({ reservedDays, addedDays = [], onChange }: Props) {
  const [today] = useState(() => dayInRiyadh(new Date()));
  const reserved = new Set(reservedDays.map(storedDayKey));
  const added = new Set(addedDays.map(storedDayKey));

  function toggleDay(day: Date) {
    const isPicked = added.has(dayKey(day));
    const others = addedDays.filter((other) => storedDayKey(other) !== dayKey(day));
    onChange?.(isPicked ? others : [...others, Timestamp.fromDate(startOfDayInRiyadh(day))]);
  }

  return (
    <MonthCalendar
      initialDay={today}
      minDate={addDays(today, -maxDaysFromToday)}
      maxDate={addDays(today, maxDaysFromToday)}
      getDayProps={(day) => {
        const isReserved = reserved.has(dayKey(day));
        const isAdded = !isReserved && added.has(dayKey(day));
        return {
          ...(isReserved && { 'aria-label': `${longDate(day)}: ${tr('reserved')}` }),
          className: clsx(isReserved && styles.reserved, isAdded && styles.added),
          'aria-pressed': isAdded,
          disabled: !onChange || isReserved,
          onClick: () => toggleDay(day),
        };
      }}
    />
  );
}
