import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { longDate, monthAndYear, weekday } from '#core/localization/dates.ts';
import { tr } from '#core/localization/tr.ts';
import { Timestamp } from '#wire/values.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './CalendarWidget.module.css';

interface Props {
  /** Days that are taken: blue, and not to be changed. */
  reservedDays: readonly Timestamp[];
  /** Days that were picked: red, each as its first moment, in the order in which they were picked. */
  addedDays?: readonly Timestamp[];
  /** Without it the calendar is only to be looked at. */
  onChange?: (addedDays: Timestamp[]) => void;
}

/** How many days before and after today can be picked. */
const reach = 360;

const sunday = new Date(2024, 8, 1);
const week = [0, 1, 2, 3, 4, 5, 6];

const addDays = (date: Date, days: number) => new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);
const startOfMonth = (date: Date, monthsLater = 0) => new Date(date.getFullYear(), date.getMonth() + monthsLater, 1);
const nameOf = (date: Date) => date.toDateString();
const nameOfStored = (date: Timestamp) => nameOf(date.toDate());

/** The days of a month, some of them taken, on which more can be picked. */
export const CalendarWidget = observer(function CalendarWidget({ reservedDays, addedDays = [], onChange }: Props) {
  const [today] = useState(() => new Date());
  const [month, setMonth] = useState(() => startOfMonth(today));
  const earliest = addDays(today, -reach);
  const latest = addDays(today, reach);
  const reserved = new Set(reservedDays.map(nameOfStored));
  const added = new Set(addedDays.map(nameOfStored));
  const nextMonth = startOfMonth(month, 1);
  const days = Array.from({ length: addDays(nextMonth, -1).getDate() }, (_, day) => addDays(month, day));

  function pick(day: Date) {
    const isPicked = added.has(nameOf(day));
    const others = addedDays.filter((other) => nameOfStored(other) !== nameOf(day));
    onChange?.(isPicked ? others : [...others, Timestamp.fromDate(day)]);
  }

  return (
    <div className={styles.calendar}>
      <header className={styles.head}>
        <ButtonFrame
          className={styles.turn}
          aria-label={tr('previous_month')}
          onClick={() => setMonth(startOfMonth(month, -1))}
          disabled={month <= earliest}
        >
          <Icon name="chevron-left" size={16} directional />
        </ButtonFrame>
        <span aria-live="polite">{monthAndYear(month)}</span>
        <ButtonFrame
          className={styles.turn}
          aria-label={tr('next_month')}
          onClick={() => setMonth(nextMonth)}
          disabled={nextMonth > latest}
        >
          <Icon name="chevron-right" size={16} directional />
        </ButtonFrame>
      </header>
      <div className={styles.days}>
        {week.map((day) => (
          <strong key={day}>{weekday(addDays(sunday, day))}</strong>
        ))}
        {days.map((day) => {
          const name = nameOf(day);
          return (
            <button
              key={name}
              type="button"
              className={clsx(reserved.has(name) && styles.reserved, added.has(name) && styles.added)}
              style={{ gridColumnStart: day.getDay() + 1 }}
              aria-label={longDate(day)}
              aria-pressed={added.has(name)}
              disabled={!onChange || reserved.has(name) || day < earliest || day > latest}
              onClick={() => pick(day)}
            >
              {day.getDate()}
            </button>
          );
        })}
      </div>
    </div>
  );
});
