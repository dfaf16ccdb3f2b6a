// Types of the values in a stored document.

export type Stored = null | boolean | number | string | Timestamp | GeoPoint | Stored[] | StoredMap;
export type StoredMap = { [key: string]: Stored };

const minSeconds = -62_135_596_800; // the year 1
const maxSeconds = 253_402_300_799; // the end of the year 9999

/** A point in time: whole seconds since 1970, plus nanoseconds. */
export class Timestamp {
  constructor(
    readonly seconds: number,
    readonly nanoseconds: number = 0,
  ) {
    if (!Number.isInteger(seconds) || seconds < minSeconds || seconds > maxSeconds)
      throw new RangeError('A timestamp has whole seconds from the year 1 to 9999.');
    if (!Number.isInteger(nanoseconds) || nanoseconds < 0 || nanoseconds > 999_999_999)
      throw new RangeError('A timestamp has 0 to 999,999,999 nanoseconds.');
  }

  static now(): Timestamp {
    return Timestamp.fromMillis(Date.now());
  }

  static fromDate(date: Date): Timestamp {
    return Timestamp.fromMillis(date.getTime());
  }

  static fromMillis(millis: number): Timestamp {
    const seconds = Math.floor(millis / 1000);
    return new Timestamp(seconds, Math.round((millis - seconds * 1000) * 1e6));
  }

  toMillis(): number {
    return this.seconds * 1000 + Math.floor(this.nanoseconds / 1e6);
  }

  toDate(): Date {
    return new Date(this.toMillis());
  }
}

/** A location, in degrees. */
export class GeoPoint {
  constructor(
    readonly latitude: number,
    readonly longitude: number,
  ) {
    if (!(Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180))
      throw new RangeError('A point has a latitude of up to 90 and a longitude of up to 180 degrees.');
  }
}

export function isStoredMap(value: unknown): value is StoredMap {
  return (
    typeof value === 'object' &&
    value !== null &&
    !Array.isArray(value) &&
    !(value instanceof Timestamp) &&
    !(value instanceof GeoPoint)
  );
}
