import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { shortDate } from '../../localization/dates.ts';
import { tr } from '../../localization/tr.ts';
import type { Attributes } from '../../models/Attributes.ts';
import { openSheet } from '../../navigation/navigation.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { type DateRange, DateRangePicker } from '../calendar/DateRangePicker.tsx';
import { addDays, startOfDay } from '../calendar/days.ts';
import { AttributeCard } from './AttributeCard.tsx';
import { setAnswers } from './answers.ts';
import styles from './rangeFields.module.css';

const earliest = new Date(2020, 0, 1);

const unixSeconds = (day: Date) => String(day.getTime() / 1000);

/** Filter for a date range. The attribute stores the start of the first and last day, as Unix time in seconds. */
export const FilterDateItem = observer(function FilterDateItem({ attribute }: { attribute: Attributes }) {
  // The calendar opens with the range that the user chose in it the last time. If they closed it without a choice,
  // `lastRange` is undefined, and the calendar opens with the past week.
  const [lastRange, setLastRange] = useState<DateRange>();

  async function showDatePicker() {
    const today = startOfDay(new Date());
    const picker = (
      <DateRangePicker initialRange={lastRange ?? [addDays(today, -7), today]} minDate={earliest} maxDate={today} />
    );
    const range = await openSheet<DateRange>(picker).result;
    setLastRange(range);
    if (range) setAnswers(attribute, { searchFrom: unixSeconds(range[0]), searchTo: unixSeconds(range[1]) });
  }

  return (
    <AttributeCard attribute={attribute}>
      <div className={styles.fields}>
        {[
          { hint: tr('filter_date_from'), seconds: attribute.searchFrom },
          { hint: tr('filter_date_to'), seconds: attribute.searchTo },
        ].map(({ hint, seconds }) => (
          <ButtonFrame key={hint} className={styles.date} aria-haspopup="dialog" onClick={showDatePicker}>
            {seconds ? shortDate(new Date(Number(seconds) * 1000)) : <span className={styles.hint}>{hint}</span>}
          </ButtonFrame>
        ))}
      </div>
    </AttributeCard>
  );
});
