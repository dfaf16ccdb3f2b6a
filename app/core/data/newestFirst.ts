import type { Timestamp } from '#wire/values.ts';

/** Items without a date come last. */
export function newestFirst<T extends { dateTime?: Timestamp | undefined }>(items: T[]): T[] {
  const time = ({ dateTime }: T) => dateTime?.toMillis() ?? Number.NEGATIVE_INFINITY;
  return items.toSorted((one, other) => (time(one) === time(other) ? 0 : time(other) - time(one)));
}
