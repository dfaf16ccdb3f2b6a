import type { Stored, StoredMap } from '#wire/values.ts';

/** Thrown when a stored value does not have the type that its field expects. */
export class UnreadableValue extends Error {
  constructor(key: string, expectedType: string) {
    super(`"${key}" is not ${expectedType}`);
    this.name = 'UnreadableValue';
  }
}

/** The stored document that a record is read from. Must not be modified. */
export class Source {
  constructor(
    readonly map: StoredMap,
    readonly documentId?: string,
  ) {}
}

export type Reader<T> = (stored: Exclude<Stored, null>, key: string) => T | undefined;
export type Writer<T> = (value: T) => Stored;
/** A value, or a function that creates it on each use, for example the current time. */
type ValueOrFactory<T> = T | (() => T);

type FieldOptions<T> = {
  read: Reader<T>;
  write: Writer<T>;
  /** Finds the stored value. By default, this is the value under the field's key. */
  find?: (source: Source) => Stored | undefined;
  /** Value in a newly constructed record. */
  initial?: () => T | undefined;
  /** Value to use when the stored document has none. */
  defaultOnRead?: () => T | undefined;
  /** Returns what to store for a missing value: null by default. Returning undefined omits the key. */
  defaultOnWrite?: () => Stored | undefined;
  isWritten?: boolean;
  isLazy?: boolean;
};

/** A field of a record: its key in the stored document, and how its value is read and written. */
export class Field<T, Held = T | undefined> {
  /** Never set. Only tells TypeScript the type of the record's property. */
  declare readonly valueType: Held;

  constructor(
    readonly key: string,
    private readonly options: FieldOptions<T>,
  ) {}

  private with(options: Partial<FieldOptions<T>>): Field<T, Held> {
    return new Field<T, Held>(this.key, { ...this.options, ...options });
  }

  /** Uses a default wherever the value is missing: in a new record, when reading a document and when writing one. */
  or(value: ValueOrFactory<T>): Field<T, T> {
    return this.startsAs(value).storedAs(value) as unknown as Field<T, T>;
  }

  /** Initial value in a newly constructed record. */
  startsAs(value: ValueOrFactory<T>): Field<T, Held> {
    return this.with({ initial: toFactory(value) });
  }

  /** Uses a default if the value is missing when reading or writing a document. New records start without a value. */
  storedAs(value: ValueOrFactory<T>): Field<T, Held> {
    return this.readsAs(value).writesAs(value);
  }

  /** Value to read when the key is absent. */
  readsAs(value: ValueOrFactory<T>): Field<T, Held> {
    return this.with({ defaultOnRead: toFactory(value) });
  }

  /** Value to write when the field is absent, instead of null. */
  writesAs(value: ValueOrFactory<T>): Field<T, Held> {
    const make = toFactory(value);
    return this.with({ defaultOnWrite: () => this.options.write(make()) });
  }

  /** Writes an absent value as the string "null", as existing documents do for some enumerations. */
  writesNullText(): Field<T, Held> {
    return this.with({ defaultOnWrite: () => 'null' });
  }

  /** Omits the key when the value is absent, instead of writing null. */
  omitIfAbsent(): Field<T, Held> {
    return this.with({ defaultOnWrite: () => undefined });
  }

  /** Makes the value mandatory: reading a document without it throws an error. */
  required(): Field<T, Held> {
    return this.with({
      defaultOnRead: () => {
        throw new UnreadableValue(this.key, 'present');
      },
    });
  }

  /** Leaves the key out of `toMap` and `changes`, for values that the app must not write. */
  readOnly(): Field<T, Held> {
    return this.with({ isWritten: false });
  }

  /** Reads the document id, or the field's own key if the id is unknown. */
  fromDocumentId(): Field<T, Held> {
    return this.with({ find: ({ map, documentId }) => documentId ?? map[this.key] });
  }

  /** Falls back to the document id when the key is absent. */
  orDocumentId(): Field<T, Held> {
    return this.with({ find: ({ map, documentId }) => map[this.key] ?? documentId });
  }

  /** Falls back to another key when the field's own key is absent. */
  orKey(key: string): Field<T, Held> {
    return this.with({ find: ({ map }) => map[this.key] ?? map[key] });
  }

  /** Reads the value under `key`, or else under `fallbackKey`. Writing still uses the field's own key. */
  readFrom(key: string, fallbackKey = key): Field<T, Held> {
    return this.with({ find: ({ map }) => map[key] ?? map[fallbackKey] });
  }

  /** Transforms the value after reading it. */
  transform(adjust: (value: T) => T): Field<T, Held> {
    const { read } = this.options;
    return this.with({
      read: (stored, key) => {
        const value = read(stored, key);
        return value === undefined ? undefined : adjust(value);
      },
    });
  }

  /** Reads the value only when it is first accessed. Saves time in long lists that do not show the value. */
  lazy(): Field<T, Held> {
    return this.with({ isLazy: true });
  }

  get isWritten(): boolean {
    return this.options.isWritten ?? true;
  }

  get isLazy(): boolean {
    return this.options.isLazy ?? false;
  }

  initialValue(): T | undefined {
    return this.options.initial?.();
  }

  read(source: Source): T | undefined {
    const { find, read, defaultOnRead } = this.options;
    const stored = find ? find(source) : source.map[this.key];
    const value = stored === undefined || stored === null ? undefined : read(stored, this.key);
    return value ?? defaultOnRead?.();
  }

  write(value: T | undefined, map: StoredMap): void {
    if (!this.isWritten) return;
    const { write, defaultOnWrite = () => null } = this.options;
    const stored = value === undefined || value === null ? defaultOnWrite() : write(value);
    if (stored !== undefined) map[this.key] = stored;
  }
}

const toFactory = <T>(value: ValueOrFactory<T>): (() => T) =>
  typeof value === 'function' ? (value as () => T) : () => copyValue(value);

/** Creates a deep copy. Timestamps, points and files are immutable and therefore shared. */
export function copyValue<T>(value: T): T {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map(copyValue) as T;
  if ('copy' in value && typeof value.copy === 'function') return value.copy();
  const prototype = Object.getPrototypeOf(value);
  if (prototype !== Object.prototype && prototype !== null) return value;
  const copy = { ...value };
  for (const key in copy) if (typeof copy[key] === 'object') copy[key] = copyValue(copy[key]);
  return copy;
}
