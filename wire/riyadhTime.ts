// How a moment is written where no zone goes along: "2025-03-09 17:05:00.000", as clocks in Riyadh show it. They are never
// put forward or back.

const zone = '+03:00';
const ahead = 3 * 3_600_000;

export function writeRiyadhTime(time: Date): string {
  return new Date(time.getTime() + ahead).toISOString().replace('T', ' ').replace('Z', '');
}

/** An invalid date when it is none. */
export function readRiyadhTime(text: string): Date {
  return new Date(text.replace(' ', 'T') + zone);
}
