/** The start of the day that is `days` days after `date`, in local time. */
export const addDays = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);

export const startOfDay = (date: Date) => addDays(date, 0);

// Rental and contract dates are days in Riyadh, whatever the phone's time zone. Riyadh has no daylight saving time.
const riyadhOffsetMs = 3 * 3_600_000;

/**
 * The day in Riyadh on which a stored timestamp falls, as the start of that day in local time. Use this to show the day
 * in a calendar or a text.
 */
export function dayInRiyadh(moment: Date): Date {
  const riyadhTime = new Date(moment.getTime() + riyadhOffsetMs);
  return new Date(riyadhTime.getUTCFullYear(), riyadhTime.getUTCMonth(), riyadhTime.getUTCDate());
}

/** The inverse of `dayInRiyadh`, for storing a day that was picked in a calendar: the start of that day in Riyadh. */
export const startOfDayInRiyadh = (day: Date) =>
  new Date(Date.UTC(day.getFullYear(), day.getMonth(), day.getDate()) - riyadhOffsetMs);
