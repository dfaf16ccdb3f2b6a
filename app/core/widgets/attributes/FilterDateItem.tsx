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
  // Initial range of the calendar. Reset to the default when the user closes the calendar without a choice.
  const [chosen, setChosen] = useState<DateRange>();

  async function showDatePicker() {
    const today = startOfDay(new Date());
    const picker = (
      <DateRangePicker initialRange={chosen ?? [addDays(today, -7), today]} minDate={earliest} maxDate={today} />
    );
    const range = await openSheet<DateRange>(picker).result;
    setChosen(range);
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
