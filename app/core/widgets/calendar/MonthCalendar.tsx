import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { type ComponentProps, useState } from 'react';
import { longDate, monthAndYear } from '../../localization/dates.ts';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import { addDays } from './days.ts';
import styles from './MonthCalendar.module.css';
import { Weekdays } from './Weekdays.tsx';

interface Props {
  /** The calendar opens at the month of this day. */
  initialDay: Date;
  /** Days before `minDate` and after `maxDate` are disabled. */
  minDate: Date;
  maxDate: Date;
  /** Returns the props for the button of a day. `day` is the start of the day in local time. */
  getDayProps: (day: Date) => ComponentProps<'button'>;
}

const startOfMonth = (date: Date, monthsLater = 0) => new Date(date.getFullYear(), date.getMonth() + monthsLater, 1);

/** The days of a month, with buttons for the previous and the next month. */
export const MonthCalendar = observer(function MonthCalendar({ initialDay, minDate, maxDate, getDayProps }: Props) {
  const [month, setMonth] = useState(() => startOfMonth(initialDay));
  const nextMonth = startOfMonth(month, 1);
  const days = Array.from({ length: addDays(nextMonth, -1).getDate() }, (_, day) => addDays(month, day));

  return (
    <div className={styles.calendar}>
      <header className={styles.head}>
        <ButtonFrame
          className={styles.turn}
          aria-label={tr('previous_month')}
          onClick={() => setMonth(startOfMonth(month, -1))}
          disabled={month <= minDate}
        >
          <Icon name="chevron-left" size={16} directional />
        </ButtonFrame>
        <span aria-live="polite">{monthAndYear(month)}</span>
        <ButtonFrame
          className={styles.turn}
          aria-label={tr('next_month')}
          onClick={() => setMonth(nextMonth)}
          disabled={nextMonth > maxDate}
        >
          <Icon name="chevron-right" size={16} directional />
        </ButtonFrame>
      </header>
      <div className={styles.days}>
        <Weekdays />
        {days.map((day) => {
          const { disabled, className, ...button } = getDayProps(day);
          const isOutside = day < minDate || day > maxDate;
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
