import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { BottomFooterButton } from '../buttons/BottomFooterButton.tsx';
import { VisuallyHiddenHeading } from '../VisuallyHiddenHeading.tsx';
import styles from './DateRangePicker.module.css';
import { MonthCalendar } from './MonthCalendar.tsx';

/** The first and the last day of the range. Each `Date` is the start of the day in local time. */
export type DateRange = [first: Date, last: Date];

interface Props {
  /** The range that is selected when the sheet opens. */
  initialRange: DateRange;
  minDate: Date;
  maxDate: Date;
}

/** A sheet for choosing a date range by tapping its first and last day. The sheet's result is the range. */
export const DateRangePicker = observer(function DateRangePicker({ initialRange, minDate, maxDate }: Props) {
  const sheet = useEntry<DateRange>();
  const [[first, last], setRange] = useState<[Date, Date?]>(initialRange);

  function selectDay(day: Date) {
    if (last) setRange([day]);
    else setRange(day < first ? [day, first] : [first, day]);
  }

  return (
    <div className={styles.picker}>
      <VisuallyHiddenHeading>{tr('choose_date')}</VisuallyHiddenHeading>
      <MonthCalendar
        initialDay={last ?? first}
        minDate={minDate}
        maxDate={maxDate}
        getDayProps={(day) => {
          const isEnd = [first, last].some((end) => end?.getTime() === day.getTime());
          const isBetween = last !== undefined && first < day && day < last;
          return {
            className: clsx(isEnd && styles.end, isBetween && styles.between),
            'aria-pressed': isEnd || isBetween,
            onClick: () => selectDay(day),
          };
        }}
      />
      <BottomFooterButton disabled={!last} onClick={() => last && sheet.close([first, last])}>
        {tr('ok')}
      </BottomFooterButton>
    </div>
  );
});
