// Dates that are sent without a time zone, such as "2025-03-09 17:05:00.000". They are in Riyadh time, which has no
// daylight saving time.

const utcOffset = '+03:00';
const utcOffsetMs = 3 * 3_600_000;

export function writeRiyadhTime(time: Date): string {
  return new Date(time.getTime() + utcOffsetMs).toISOString().replace('T', ' ').replace('Z', '');
}

/** Returns an invalid Date if the text is not a date. */
export function readRiyadhTime(text: string): Date {
  return new Date(text.replace(' ', 'T') + utcOffset);
}
