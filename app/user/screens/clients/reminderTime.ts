import { shortDate, timeOfDay } from '#core/localization/dates.ts';

/** Formats the time of a reminder, such as "31/05/2024 - 03:07 PM". */
export const reminderTime = (date: Date) => `${shortDate(date)} - ${timeOfDay(date)}`;
