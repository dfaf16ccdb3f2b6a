import clsx from 'clsx';
import { useState } from 'react';
import { Timestamp } from '#wire/values.ts';
import { longDate } from '../../localization/dates.ts';
import { tr } from '../../localization/tr.ts';
import styles from './CalendarWidget.module.css';
import { addDays, dayInRiyadh, startInRiyadh } from './days.ts';
import { MonthPages } from './MonthPages.tsx';

interface Props {
  /** Days that are taken: blue, and not to be changed. */
  reservedDays: readonly Timestamp[];
  /** Days that were picked: red, each as its first moment in Riyadh, in the order in which they were picked. */
  addedDays?: readonly Timestamp[];
  /** Without it the calendar is only to be looked at. */
  onChange?: (addedDays: Timestamp[]) => void;
}

/** How many days before and after today can be picked. */
const reach = 360;

const nameOf = (date: Date) => date.toDateString();
const nameOfStored = (date: Timestamp) => nameOf(dayInRiyadh(date.toDate()));

/** The days of a month in Riyadh, some of them taken, on which more can be picked. */
export function CalendarWidget({ reservedDays, addedDays = [], onChange }: Props) {
  const [today] = useState(() => dayInRiyadh(new Date()));
  const reserved = new Set(reservedDays.map(nameOfStored));
  const added = new Set(addedDays.map(nameOfStored));

  function pick(day: Date) {
    const isPicked = added.has(nameOf(day));
    const others = addedDays.filter((other) => nameOfStored(other) !== nameOf(day));
    onChange?.(isPicked ? others : [...others, Timestamp.fromDate(startInRiyadh(day))]);
  }

  return (
    <MonthPages
      start={today}
      earliest={addDays(today, -reach)}
      latest={addDays(today, reach)}
      dayButton={(day) => {
        const isReserved = reserved.has(nameOf(day));
        const isAdded = !isReserved && added.has(nameOf(day));
        return {
          ...(isReserved && { 'aria-label': `${longDate(day)}: ${tr('reserved')}` }),
          className: clsx(isReserved && styles.reserved, isAdded && styles.added),
          'aria-pressed': isAdded,
          disabled: !onChange || isReserved,
          onClick: () => pick(day),
        };
      }}
    />
  );
}
