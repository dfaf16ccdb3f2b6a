import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { type ComponentProps, useState } from 'react';
import { longDate, monthAndYear } from '../../localization/dates.ts';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import { addDays } from './days.ts';
import styles from './MonthPages.module.css';
import { Weekdays } from './Weekdays.tsx';

interface Props {
  /** The calendar opens at the month of this day. */
  start: Date;
  /** Days before `earliest` and after `latest` are disabled. */
  earliest: Date;
  latest: Date;
  /** Returns the props for the button of a day. `day` is the start of the day in local time. */
  dayButton: (day: Date) => ComponentProps<'button'>;
}

const startOfMonth = (date: Date, monthsLater = 0) => new Date(date.getFullYear(), date.getMonth() + monthsLater, 1);

/** The days of a month, with buttons for the previous and the next month. */
export const MonthPages = observer(function MonthPages({ start, earliest, latest, dayButton }: Props) {
  const [month, setMonth] = useState(() => startOfMonth(start));
  const nextMonth = startOfMonth(month, 1);
  const days = Array.from({ length: addDays(nextMonth, -1).getDate() }, (_, day) => addDays(month, day));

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
        <Weekdays />
        {days.map((day) => {
          const { disabled, className, ...button } = dayButton(day);
          const isOutside = day < earliest || day > latest;
          return (
            <button
              key={day.getDate()}
              type="button"
              style={{ gridColumnStart: day.getDay() + 1 }}
              aria-label={longDate(day)}
              className={clsx(isOutside && styles.outside, className)}
              disabled={disabled || isOutside}
              {...button}
            >
              {day.getDate()}
            </button>
          );
        })}
      </div>
    </div>
  );
});
