import { observer } from 'mobx-react-lite';
import { weekday, weekdayLetter } from '../../localization/dates.ts';
import { addDays } from './days.ts';
import styles from './Weekdays.module.css';

const sunday = new Date(2024, 8, 1);
const week = [0, 1, 2, 3, 4, 5, 6].map((day) => addDays(sunday, day));

/** The weekday names above the seven columns of a calendar. */
export const Weekdays = observer(function Weekdays() {
  return week.map((day) => (
    <strong key={day.getDay()} className={styles.day}>
      <span>{weekday(day)}</span>
      <abbr>{weekdayLetter(day)}</abbr>
    </strong>
  ));
});
