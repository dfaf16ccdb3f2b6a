// The types of fields that a record can have. `record.ts` combines such fields into a record class.

import { GeoPoint, isStoredMap, type Stored, type StoredMap, Timestamp } from '#wire/values.ts';
import { copyValue, Field, type Reader, Source, UnreadableValue, type Writer } from './Field.ts';

/** Creates a reader that throws if the stored value does not have the expected type. */
const readerOf =
  <T extends Stored>(expectedType: string, isValid: (stored: Stored) => stored is T) =>
  (stored: Stored, key: string): T => {
    if (!isValid(stored)) throw new UnreadableValue(key, expectedType);
    return stored;
  };

const readText = readerOf('a string', (stored) => typeof stored === 'string');
const readBoolean = readerOf('true or false', (stored) => typeof stored === 'boolean');
const readNumber = readerOf('a number', (stored): stored is number => Number.isFinite(stored));
const readInteger = readerOf('a whole number', (stored): stored is number => Number.isInteger(stored));
const readTimestamp = readerOf('a date', (stored) => stored instanceof Timestamp);
const readPoint = readerOf('a point', (stored) => stored instanceof GeoPoint);
const readMap = readerOf('a map', isStoredMap);
const readList = readerOf('a list', (stored) => Array.isArray(stored));

/** Creates a field type whose values are stored unchanged. */
const singleValue =
  <T extends Stored>(read: Reader<T>) =>
  (key: string) =>
    new Field<T>(key, { read, write: (value) => value });

const listOf =
  <T extends Stored>(read: (stored: Stored, key: string) => T) =>
  (key: string) =>
    new Field<T[]>(key, {
      read: (stored) => readList(stored, key).map((element) => read(element, key)),
      write: (value) => [...value],
    });

export const text = singleValue(readText);
export const texts = listOf(readText);
export const boolean = singleValue(readBoolean);
/** Any finite number, integer or decimal. */
export const number = singleValue(readNumber);
export const integer = singleValue(readInteger);
export const timestamp = singleValue(readTimestamp);
export const point = singleValue(readPoint);
export const points = listOf(readPoint);

const toText = (stored: Stored) => (typeof stored === 'object' ? JSON.stringify(stored) : String(stored));

/** Text. Values of other types are converted to a string. */
export const anyText = singleValue(toText);

/**
 * Like `anyText`, but reads "" and "null" as absent, because some documents contain them instead of a missing value.
 */
export const nonEmptyText = singleValue((stored) => {
  const converted = toText(stored);
  return converted === '' || converted === 'null' ? undefined : converted;
});

/** Converts a non-blank string to a number. Returns any other value unchanged. */
function unwrapNumber(stored: Stored): Stored {
  return typeof stored === 'string' && stored.trim() !== '' ? Number(stored) : stored;
}

export const numberOrText = singleValue((stored, key) => readNumber(unwrapNumber(stored), key));
export const integerOrText = singleValue((stored, key) => readInteger(unwrapNumber(stored), key));

function findNumber(stored: Stored | undefined): number | undefined {
  const value = unwrapNumber(stored ?? null);
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
}

/** A number, or a string such as "12.5". Anything else is read as absent. */
export const lenientNumber = singleValue(findNumber);

/** Reads a timestamp. Search results contain it as an object with seconds and nanoseconds. */
function readSearchTimestamp(stored: Stored, key: string): Timestamp {
  if (!isStoredMap(stored)) return readTimestamp(stored, key);
  try {
    return new Timestamp(stored._seconds as number, stored._nanoseconds as number);
  } catch {
    throw new UnreadableValue(key, 'a date');
  }
}

export const searchTimestamp = singleValue(readSearchTimestamp);
export const timestamps = listOf(readSearchTimestamp);

/**
 * Search results contain a point as an object whose latitude and longitude can be strings. An incomplete point counts
 * as absent.
 */
export const searchPoint = singleValue((stored, key) => {
  if (!isStoredMap(stored)) return readPoint(stored, key);
  const latitude = findNumber(stored._latitude);
  const longitude = findNumber(stored._longitude);
  return latitude === undefined || longitude === undefined ? undefined : new GeoPoint(latitude, longitude);
});

/** One of the given names. Any other value is read as absent. */
export const oneOf = <const Name extends string>(
  key: string,
  names: readonly Name[],
  options?: { anyCase?: boolean },
) =>
  singleValue<Name>((stored) => {
    const name = options?.anyCase ? String(stored).toLowerCase() : stored;
    return names.find((known) => known === name);
  })(key);

/** A map with arbitrary keys, stored unchanged. */
export const map = (key: string) => custom<StoredMap>(key, (stored) => copyValue(readMap(stored, key)), copyValue);

type HasToMap = { toMap(): StoredMap };
type RecordConstructor<T> = new (values?: never) => T;

const readRecord = <T>(kind: RecordConstructor<T>, stored: Stored, key: string): T =>
  new kind(new Source(readMap(stored, key)) as never);

/** A nested record. `fromText` creates it from a string, which older documents contain instead of a map. */
export const nested = <T extends HasToMap>(
  key: string,
  kind: () => RecordConstructor<T>,
  options?: { fromText?: (text: string) => T | undefined },
) =>
  custom<T>(
    key,
    (stored) =>
      typeof stored === 'string' && options?.fromText ? options.fromText(stored) : readRecord(kind(), stored, key),
    (record) => record.toMap(),
  );

export const nestedList = <T extends HasToMap>(key: string, kind: () => RecordConstructor<T>) =>
  custom<T[]>(
    key,
    (stored) => readList(stored, key).map((element) => readRecord(kind(), element, key)),
    (records) => records.map((record) => record.toMap()),
  );

/** A value that exists only in memory. It is neither read from the document nor written to it. */
export function transient<T>(): Field<T>;
export function transient<T>(start: () => T): Field<T, T>;
export function transient<T>(initial?: () => T): Field<T> {
  const options = { find: () => undefined, defaultOnRead: initial, initial };
  return new Field<T>('', { read: () => undefined, write: () => null, isWritten: false, ...options });
}

/** A field with custom functions for reading and writing. */
export const custom = <T>(key: string, read: Reader<T>, write: Writer<T>) => new Field<T>(key, { read, write });
