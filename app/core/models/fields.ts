// The kinds of field that a record's table is made of.

import { GeoPoint, isStoredMap, type Stored, type StoredMap, Timestamp } from '#wire/values.ts';
import { copyValue, Field, type Reader, Source, UnreadableValue, type Writer } from './Field.ts';

const same = <T extends Stored>(value: T): Stored => value;

export const text = (key: string) =>
  new Field<string>(key, {
    read: (stored) => {
      if (typeof stored !== 'string') throw new UnreadableValue(key, 'a text');
      return stored;
    },
    write: same,
  });

const textForm = (stored: Stored) => (typeof stored === 'object' ? JSON.stringify(stored) : String(stored));

/** Text, but any stored value is taken in its text form. */
export const anyText = (key: string) => new Field<string>(key, { read: textForm, write: same });

/** As any text, but an empty one and the text "null", which stored documents hold for nothing, count as absent. */
export const filledText = (key: string) =>
  new Field<string>(key, {
    read: (stored) => {
      const written = textForm(stored);
      return written === '' || written === 'null' ? undefined : written;
    },
    write: same,
  });

export const truth = (key: string) =>
  new Field<boolean>(key, {
    read: (stored) => {
      if (typeof stored !== 'boolean') throw new UnreadableValue(key, 'true or false');
      return stored;
    },
    write: same,
  });

/** Any finite number: 5000 and 5000.0 are one. */
export const number = (key: string) =>
  new Field<number>(key, {
    read: (stored) => {
      if (typeof stored !== 'number' || !Number.isFinite(stored)) throw new UnreadableValue(key, 'a number');
      return stored;
    },
    write: same,
  });

export const integer = (key: string) =>
  new Field<number>(key, {
    read: (stored) => {
      if (!Number.isInteger(stored)) throw new UnreadableValue(key, 'a whole number');
      return stored as number;
    },
    write: same,
  });

const parseNumber = (written: string): number | undefined => {
  const trimmed = written.trim();
  const parsed = Number(trimmed);
  return trimmed !== '' && Number.isFinite(parsed) ? parsed : undefined;
};

/** A number or a text that holds one; anything else counts as absent. */
export const lenientNumber = (key: string) =>
  new Field<number>(key, { read: (stored) => parseNumber(String(stored)), write: same });

export const numberOrText = (key: string) =>
  new Field<number>(key, {
    read: (stored) => {
      const value = typeof stored === 'string' ? parseNumber(stored) : stored;
      if (typeof value !== 'number' || !Number.isFinite(value)) throw new UnreadableValue(key, 'a number');
      return value;
    },
    write: same,
  });

export const integerOrText = (key: string) =>
  new Field<number>(key, {
    read: (stored) => {
      const value = typeof stored === 'string' && /^\s*[-+]?\d+\s*$/.test(stored) ? Number(stored) : stored;
      if (!Number.isInteger(value)) throw new UnreadableValue(key, 'a whole number');
      return value as number;
    },
    write: same,
  });

function readTimestamp(stored: Stored, key: string): Timestamp {
  if (stored instanceof Timestamp) return stored;
  throw new UnreadableValue(key, 'a date');
}

/** Search hits carry dates as maps of seconds and nanoseconds. */
function readSearchTimestamp(stored: Stored, key: string): Timestamp {
  if (!isStoredMap(stored)) return readTimestamp(stored, key);
  try {
    return new Timestamp(stored._seconds as number, stored._nanoseconds as number);
  } catch {
    throw new UnreadableValue(key, 'a date');
  }
}

export const timestamp = (key: string) => new Field<Timestamp>(key, { read: readTimestamp, write: same });
export const searchTimestamp = (key: string) => new Field<Timestamp>(key, { read: readSearchTimestamp, write: same });

export const timestamps = (key: string) =>
  new Field<Timestamp[]>(key, {
    read: (stored) => readList(stored, key).map((element) => readSearchTimestamp(element, key)),
    write: (value) => [...value],
  });

function readPoint(stored: Stored, key: string): GeoPoint {
  if (stored instanceof GeoPoint) return stored;
  throw new UnreadableValue(key, 'a place');
}

/** Search hits carry points as maps of latitude and longitude, as numbers or texts. Half a point is none. */
function readSearchPoint(stored: Stored, key: string): GeoPoint | undefined {
  if (!isStoredMap(stored)) return readPoint(stored, key);
  const latitude = parseNumber(String(stored._latitude));
  const longitude = parseNumber(String(stored._longitude));
  return latitude === undefined || longitude === undefined ? undefined : new GeoPoint(latitude, longitude);
}

export const point = (key: string) => new Field<GeoPoint>(key, { read: readPoint, write: same });
export const searchPoint = (key: string) => new Field<GeoPoint>(key, { read: readSearchPoint, write: same });

export const points = (key: string) =>
  new Field<GeoPoint[]>(key, {
    read: (stored) => readList(stored, key).map((element) => readPoint(element, key)),
    write: (value) => [...value],
  });

/** One of a list of names. A text that names none of them counts as absent. */
export const oneOf = <const Name extends string>(
  key: string,
  names: readonly Name[],
  options?: { anyCase?: boolean },
) =>
  new Field<Name>(key, {
    read: (stored) => {
      const name = options?.anyCase ? String(stored).toLowerCase() : stored;
      return names.find((known) => known === name);
    },
    write: same,
  });

function readList(stored: Stored, key: string): Stored[] {
  if (!Array.isArray(stored)) throw new UnreadableValue(key, 'a list');
  return stored;
}

export const texts = (key: string) =>
  new Field<string[]>(key, {
    read: (stored) =>
      readList(stored, key).map((element) => {
        if (typeof element !== 'string') throw new UnreadableValue(key, 'a list of texts');
        return element;
      }),
    write: (value) => [...value],
  });

/** A free map, kept as it is. */
export const map = (key: string) =>
  new Field<StoredMap>(key, {
    read: (stored) => {
      if (!isStoredMap(stored)) throw new UnreadableValue(key, 'a map');
      return copyValue(stored);
    },
    write: (value) => copyValue(value),
  });

/** A free list, kept as it is. */
export const list = (key: string) =>
  new Field<Stored[]>(key, { read: (stored) => copyValue(readList(stored, key)), write: (value) => copyValue(value) });

type WithMap = { toMap(): StoredMap };
type Kind<T> = new (values?: never) => T;

const readNested = <T>(kind: Kind<T>, map: StoredMap): T => new kind(new Source(map) as never);

/** A record inside the record. `fromText` reads what older documents hold in its place. */
export const nested = <T extends WithMap>(
  key: string,
  kind: () => Kind<T>,
  options?: { fromText?: (text: string) => T | undefined },
) =>
  new Field<T>(key, {
    read: (stored) => {
      if (typeof stored === 'string' && options?.fromText) return options.fromText(stored);
      if (!isStoredMap(stored)) throw new UnreadableValue(key, 'a map');
      return readNested(kind(), stored);
    },
    write: (value) => value.toMap(),
  });

export const nestedList = <T extends WithMap>(key: string, kind: () => Kind<T>) =>
  new Field<T[]>(key, {
    read: (stored) =>
      readList(stored, key).map((element) => {
        if (!isStoredMap(element)) throw new UnreadableValue(key, 'a list of maps');
        return readNested(kind(), element);
      }),
    write: (value) => value.map((element) => element.toMap()),
  });

/** A value that the record carries while the app works on it, and that is never stored. */
export function unstored<T>(): Field<T>;
export function unstored<T>(start: () => T): Field<T, T>;
export function unstored<T>(start?: () => T): Field<T> {
  const absent = { find: () => undefined, readAbsent: start, start };
  return new Field<T>('', { read: () => undefined, write: () => null, isWritten: false, ...absent });
}

/** For a field whose stored form is its own. */
export const custom = <T>(key: string, read: Reader<T>, write: Writer<T>) => new Field<T>(key, { read, write });
