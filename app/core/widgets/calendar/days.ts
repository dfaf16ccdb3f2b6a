/** The first moment of a day so many days later. */
export const addDays = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);

export const startOfDay = (date: Date) => addDays(date, 0);

// The days of a rent or a contract are days in Riyadh, wherever the phone is. Its clocks never change.
const aheadOfUtc = 3 * 3_600_000;

/** The day on which a stored moment lies in Riyadh, as its first moment here: for calendars and texts. */
export function dayInRiyadh(moment: Date): Date {
  const there = new Date(moment.getTime() + aheadOfUtc);
  return new Date(there.getUTCFullYear(), there.getUTCMonth(), there.getUTCDate());
}

/** The way back, to be stored: when the day that a calendar here shows begins in Riyadh. */
export const startInRiyadh = (day: Date) =>
  new Date(Date.UTC(day.getFullYear(), day.getMonth(), day.getDate()) - aheadOfUtc);
