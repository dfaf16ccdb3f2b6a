// The kinds of field that a record's table is made of. Each knows its stored key and how to read and write it.

import { GeoPoint, isStoredMap, type Stored, type StoredMap, Timestamp } from '#wire/values.ts';

/** A value that cannot be read as its field says. */
export class UnreadableValue extends Error {
  constructor(key: string, wanted: string) {
    super(`"${key}" is not ${wanted}`);
    this.name = 'UnreadableValue';
  }
}

type Reader<T> = (stored: Exclude<Stored, null>, key: string) => T | undefined;
type Writer<T> = (value: T) => Stored;
/** A value, or what makes one each time that it is needed, such as the present moment. */
type Given<T> = T | (() => T);

type Options<T> = {
  read: Reader<T>;
  write: Writer<T>;
  whenAbsent?: { start?: () => T; read?: () => T; write?: () => Stored };
  stored?: 'read' | 'written' | 'never';
  leftOut?: boolean;
  fromDocumentId?: boolean;
  fallback?: (map: StoredMap, documentId?: string) => Stored | undefined;
};

const maker = <T>(value: Given<T>): (() => T) =>
  typeof value === 'function' ? (value as () => T) : () => copyValue(value);

export class Field<T, Held = T | undefined> {
  /** Only for the type of the record's property. */
  declare readonly held: Held;

  constructor(
    readonly key: string,
    private readonly options: Options<T>,
  ) {}

  private but(options: Partial<Options<T>>): Field<T, Held> {
    return new Field<T, Held>(this.key, { ...this.options, ...options });
  }

  private butWhenAbsent(whenAbsent: Options<T>['whenAbsent']): Field<T, Held> {
    return this.but({ whenAbsent: { ...this.options.whenAbsent, ...whenAbsent } });
  }

  /** The value is never absent: it begins with this one, and an absent key reads and an absent value writes as it. */
  or(value: Given<T>): Field<T, T> {
    const make = maker(value);
    const whenAbsent = { start: make, read: make, write: () => this.options.write(make()) };
    return this.butWhenAbsent(whenAbsent) as unknown as Field<T, T>;
  }

  /** What an absent key reads as. */
  readsAs(value: Given<T>): Field<T, Held> {
    return this.butWhenAbsent({ read: maker(value) });
  }

  /** What an absent value is written as, in place of a key that holds null. */
  writesAs(value: Given<T>): Field<T, Held> {
    const make = maker(value);
    return this.butWhenAbsent({ write: () => this.options.write(make()) });
  }

  /** An absent value is written as the text "null", which stored documents hold in place of some names. */
  writesNullText(): Field<T, Held> {
    return this.butWhenAbsent({ write: () => 'null' });
  }

  /** What a record made by hand begins with. */
  startsAs(value: Given<T>): Field<T, Held> {
    return this.butWhenAbsent({ start: maker(value) });
  }

  /** An absent value leaves its key out. */
  leftOutWhenAbsent(): Field<T, Held> {
    return this.but({ leftOut: true });
  }

  /** Others write the key: `toMap` leaves it alone. */
  onlyRead(): Field<T, Held> {
    return this.but({ stored: 'read' });
  }

  onlyWritten(): Field<T, Held> {
    return this.but({ stored: 'written' });
  }

  /** Read from the document's id, not from a key inside it. */
  fromDocumentId(): Field<T, Held> {
    return this.but({ fromDocumentId: true });
  }

  /** Read from the document's id when its own key is absent. */
  orDocumentId(): Field<T, Held> {
    return this.but({ fallback: (_, documentId) => documentId });
  }

  /** Read from another key when its own is absent. */
  orKey(key: string): Field<T, Held> {
    return this.but({ fallback: (map) => map[key] });
  }

  start(): T | undefined {
    return this.options.whenAbsent?.start?.();
  }

  read(map: StoredMap, documentId?: string): T | undefined {
    const { stored, whenAbsent, fromDocumentId, fallback, read } = this.options;
    if (stored === 'written' || stored === 'never') return this.start();
    const own = fromDocumentId && documentId !== undefined ? documentId : map[this.key];
    const value = own ?? fallback?.(map, documentId);
    const found = value === undefined || value === null ? undefined : read(value, this.key);
    return found ?? whenAbsent?.read?.();
  }

  write(value: T | undefined, map: StoredMap): void {
    const { stored, whenAbsent, leftOut, write } = this.options;
    if (stored === 'read' || stored === 'never') return;
    if (value !== undefined && value !== null) map[this.key] = write(value);
    else if (whenAbsent?.write) map[this.key] = whenAbsent.write();
    else if (!leftOut) map[this.key] = null;
  }
}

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
    write: same,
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
    write: same,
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

const readNested = <T>(kind: Kind<T>, map: StoredMap): T =>
  (kind as unknown as { fromMap(map: StoredMap): T }).fromMap(map);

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
  return new Field<T>('', {
    read: () => undefined,
    write: () => null,
    stored: 'never',
    ...(start && { whenAbsent: { start } }),
  });
}

/** For a field whose stored form is its own. */
export const custom = <T>(key: string, read: Reader<T>, write: Writer<T>) => new Field<T>(key, { read, write });

/** A deep copy. Moments, points and files never change, so they are shared. */
export function copyValue<T>(value: T): T {
  if (Array.isArray(value)) return value.map(copyValue) as T;
  if (typeof value !== 'object' || value === null) return value;
  if ('copy' in value && typeof value.copy === 'function') return value.copy();
  const prototype = Object.getPrototypeOf(value);
  if (prototype !== Object.prototype && prototype !== null) return value;
  return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, copyValue(inner)])) as T;
}
