// The kinds of field that a record's table is made of.

import { GeoPoint, isStoredMap, type Stored, type StoredMap, Timestamp } from '#wire/values.ts';
import { copyValue, Field, type Reader, Source, UnreadableValue, type Writer } from './Field.ts';

/** Takes what fits, refuses all else. */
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

/** A value that is stored as the record holds it. */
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
/** Any finite number: 5000 and 5000.0 are one. */
export const number = one(readNumber);
export const integer = one(readInteger);
export const timestamp = one(readTimestamp);
export const point = one(readPoint);
export const points = several(readPoint);

const textForm = (stored: Stored) => (typeof stored === 'object' ? JSON.stringify(stored) : String(stored));

/** Text, but any stored value is taken in its text form. */
export const anyText = one(textForm);

/** As any text, but an empty one and the text "null", which stored documents hold for nothing, count as absent. */
export const filledText = one((stored) => {
  const written = textForm(stored);
  return written === '' || written === 'null' ? undefined : written;
});

/** The number that a text holds; anything else stays as it is. */
function unwrapNumber(stored: Stored): Stored {
  return typeof stored === 'string' && stored.trim() !== '' ? Number(stored) : stored;
}

export const numberOrText = one((stored, key) => readNumber(unwrapNumber(stored), key));
export const integerOrText = one((stored, key) => readInteger(unwrapNumber(stored), key));

function findNumber(stored: Stored | undefined): number | undefined {
  const value = unwrapNumber(stored ?? null);
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
}

/** A number or a text that holds one; anything else counts as absent. */
export const lenientNumber = one(findNumber);

/** Search hits carry dates as maps of seconds and nanoseconds. */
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

/** Search hits carry points as maps of latitude and longitude, as numbers or texts. Half a point is none. */
export const searchPoint = one((stored, key) => {
  if (!isStoredMap(stored)) return readPoint(stored, key);
  const latitude = findNumber(stored._latitude);
  const longitude = findNumber(stored._longitude);
  return latitude === undefined || longitude === undefined ? undefined : new GeoPoint(latitude, longitude);
});

/** One of a list of names. A text that names none of them counts as absent. */
export const oneOf = <const Name extends string>(
  key: string,
  names: readonly Name[],
  options?: { anyCase?: boolean },
) =>
  one<Name>((stored) => {
    const name = options?.anyCase ? String(stored).toLowerCase() : stored;
    return names.find((known) => known === name);
  })(key);

/** A free map, kept as it is. */
export const map = (key: string) => custom<StoredMap>(key, (stored) => copyValue(readMap(stored, key)), copyValue);

type WithMap = { toMap(): StoredMap };
type Kind<T> = new (values?: never) => T;

const readRecord = <T>(kind: Kind<T>, stored: Stored, key: string): T =>
  new kind(new Source(readMap(stored, key)) as never);

/** A record inside the record. `fromText` reads what older documents hold in its place. */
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

/** A value that the record carries while the app works on it, and that is never stored. */
export function unstored<T>(): Field<T>;
export function unstored<T>(start: () => T): Field<T, T>;
export function unstored<T>(start?: () => T): Field<T> {
  const absent = { find: () => undefined, readAbsent: start, start };
  return new Field<T>('', { read: () => undefined, write: () => null, isWritten: false, ...absent });
}

/** For a field that is stored as no other is. */
export const custom = <T>(key: string, read: Reader<T>, write: Writer<T>) => new Field<T>(key, { read, write });
