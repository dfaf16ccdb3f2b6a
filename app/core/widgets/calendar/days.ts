/** The start of the day that is `days` days after `date`, in local time. */
export const addDays = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);

export const startOfDay = (date: Date) => addDays(date, 0);

// Rental and contract dates are days in Riyadh, whatever the phone's time zone. Riyadh has no daylight saving time.
const riyadhOffsetMs = 3 * 3_600_000;

/**
 * Returns the date in Riyadh at `moment`. The result is the start of that day in the phone's time zone, so that the
 * phone displays the right date.
 */
export function dayInRiyadh(moment: Date): Date {
  const riyadhTime = new Date(moment.getTime() + riyadhOffsetMs);
  return new Date(riyadhTime.getUTCFullYear(), riyadhTime.getUTCMonth(), riyadhTime.getUTCDate());
}

/**
 * Converts a day picked in a calendar to the start of that day in Riyadh, for storage. The inverse of `dayInRiyadh`.
 */
export const startOfDayInRiyadh = (day: Date) =>
  new Date(Date.UTC(day.getFullYear(), day.getMonth(), day.getDate()) - riyadhOffsetMs);
