import { Timestamp } from '#wire/values.ts';
import { custom } from './fields.ts';

/** "now" while the user has the app open, otherwise the time when they left it. */
export type LastSeen = 'now' | Timestamp;

/** Older app versions stored this text in chats: "Timestamp(seconds=1700000000, nanoseconds=5000000)". */
const timestampText = /^Timestamp\(seconds=(\d+), nanoseconds=(\d+)\)$/;

export const lastSeen = (key: string) =>
  custom<LastSeen>(
    key,
    (stored) => {
      if (stored === 'now' || stored instanceof Timestamp) return stored;
      const [, seconds, nanoseconds] = String(stored).match(timestampText) ?? [];
      return seconds === undefined ? undefined : new Timestamp(Number(seconds), Number(nanoseconds));
    },
    (value) => value,
  );
