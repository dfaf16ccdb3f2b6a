// Field types for defining records (see `record.ts`).

import { GeoPoint, isStoredMap, type Stored, type StoredMap, Timestamp } from '#wire/values.ts';
import { copyValue, Field, type Reader, Source, UnreadableValue, type Writer } from './Field.ts';

/** Creates a reader that throws for values of any other type. */
const only =
  <T extends Stored>(wanted: string, fits: (stored: Stored) => stored is T) =>
  (stored: Stored, key: string): T => {
    if (!fits(stored)) throw new UnreadableValue(key, wanted);
    return stored;
  };

const readText = only('a text', (stored) => typeof stored === 'string');
const readTruth = only('true or false', (stored) => typeof stored === 'boolean');
const readNumber = only('a number', (stored): stored is number => Number.isFinite(stored));
const readInteger = only('a whole number', (stored): stored is number => Number.isInteger(stored));
const readTimestamp = only('a date', (stored) => stored instanceof Timestamp);
const readPoint = only('a place', (stored) => stored instanceof GeoPoint);
const readMap = only('a map', isStoredMap);
const readList = only('a list', (stored) => Array.isArray(stored));

/** Creates a field type whose values are stored unchanged. */
const one =
  <T extends Stored>(read: Reader<T>) =>
  (key: string) =>
    new Field<T>(key, { read, write: (value) => value });

const several =
  <T extends Stored>(read: (stored: Stored, key: string) => T) =>
  (key: string) =>
    new Field<T[]>(key, {
      read: (stored) => readList(stored, key).map((element) => read(element, key)),
      write: (value) => [...value],
    });

export const text = one(readText);
export const texts = several(readText);
export const truth = one(readTruth);
/** Any finite number, integer or decimal. */
export const number = one(readNumber);
export const integer = one(readInteger);
export const timestamp = one(readTimestamp);
export const point = one(readPoint);
export const points = several(readPoint);

const textForm = (stored: Stored) => (typeof stored === 'object' ? JSON.stringify(stored) : String(stored));

/** Text. Values of other types are converted to a string. */
export const anyText = one(textForm);

/** Like `anyText`, but "" and "null", which some documents contain instead of a missing value, count as absent. */
export const filledText = one((stored) => {
  const written = textForm(stored);
  return written === '' || written === 'null' ? undefined : written;
});

/** Converts a non-blank string to a number. Returns any other value unchanged. */
function unwrapNumber(stored: Stored): Stored {
  return typeof stored === 'string' && stored.trim() !== '' ? Number(stored) : stored;
}

export const numberOrText = one((stored, key) => readNumber(unwrapNumber(stored), key));
export const integerOrText = one((stored, key) => readInteger(unwrapNumber(stored), key));

function findNumber(stored: Stored | undefined): number | undefined {
  const value = unwrapNumber(stored ?? null);
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
}

/** A number, or a string that contains one. Anything else counts as absent. */
export const lenientNumber = one(findNumber);

/** Search hits contain dates as maps of seconds and nanoseconds. */
function readSearchTimestamp(stored: Stored, key: string): Timestamp {
  if (!isStoredMap(stored)) return readTimestamp(stored, key);
  try {
    return new Timestamp(stored._seconds as number, stored._nanoseconds as number);
  } catch {
    throw new UnreadableValue(key, 'a date');
  }
}

export const searchTimestamp = one(readSearchTimestamp);
export const timestamps = several(readSearchTimestamp);

/** Search hits contain points as maps of latitude and longitude (numbers or strings). Incomplete points are absent. */
export const searchPoint = one((stored, key) => {
  if (!isStoredMap(stored)) return readPoint(stored, key);
  const latitude = findNumber(stored._latitude);
  const longitude = findNumber(stored._longitude);
  return latitude === undefined || longitude === undefined ? undefined : new GeoPoint(latitude, longitude);
});

/** One of the given names. Any other value counts as absent. */
export const oneOf = <const Name extends string>(
  key: string,
  names: readonly Name[],
  options?: { anyCase?: boolean },
) =>
  one<Name>((stored) => {
    const name = options?.anyCase ? String(stored).toLowerCase() : stored;
    return names.find((known) => known === name);
  })(key);

/** A map with arbitrary keys, stored unchanged. */
export const map = (key: string) => custom<StoredMap>(key, (stored) => copyValue(readMap(stored, key)), copyValue);

type WithMap = { toMap(): StoredMap };
type Kind<T> = new (values?: never) => T;

const readRecord = <T>(kind: Kind<T>, stored: Stored, key: string): T =>
  new kind(new Source(readMap(stored, key)) as never);

/** A nested record. `fromText` reads the string that older documents contain instead. */
export const nested = <T extends WithMap>(
  key: string,
  kind: () => Kind<T>,
  options?: { fromText?: (text: string) => T | undefined },
) =>
  custom<T>(
    key,
    (stored) =>
      typeof stored === 'string' && options?.fromText ? options.fromText(stored) : readRecord(kind(), stored, key),
    (record) => record.toMap(),
  );

export const nestedList = <T extends WithMap>(key: string, kind: () => Kind<T>) =>
  custom<T[]>(
    key,
    (stored) => readList(stored, key).map((element) => readRecord(kind(), element, key)),
    (records) => records.map((record) => record.toMap()),
  );

/** A value that the record holds only while the app uses it. Never stored. */
export function unstored<T>(): Field<T>;
export function unstored<T>(start: () => T): Field<T, T>;
export function unstored<T>(start?: () => T): Field<T> {
  const absent = { find: () => undefined, readAbsent: start, start };
  return new Field<T>('', { read: () => undefined, write: () => null, isWritten: false, ...absent });
}

/** A field with custom functions for reading and writing. */
export const custom = <T>(key: string, read: Reader<T>, write: Writer<T>) => new Field<T>(key, { read, write });
