import type { Stored, StoredMap } from '#wire/values.ts';

/** A value that cannot be read as its field says. */
export class UnreadableValue extends Error {
  constructor(key: string, wanted: string) {
    super(`"${key}" is not ${wanted}`);
    this.name = 'UnreadableValue';
  }
}

/** What a record reads itself from. Nobody changes it. */
export class Source {
  constructor(
    readonly map: StoredMap,
    readonly documentId?: string,
  ) {}
}

export type Reader<T> = (stored: Exclude<Stored, null>, key: string) => T | undefined;
export type Writer<T> = (value: T) => Stored;
/** A value, or what makes one each time that it is needed, such as the present moment. */
type Given<T> = T | (() => T);

type Form<T> = {
  read: Reader<T>;
  write: Writer<T>;
  /** Where the stored value is, when it is not simply under the key. */
  find?: (source: Source) => Stored | undefined;
  /** What stands for an absent value: in a record made by hand, after reading, and in the document. */
  start?: () => T | undefined;
  readAbsent?: () => T | undefined;
  writeAbsent?: () => Stored | undefined;
  isWritten?: boolean;
  isReadLate?: boolean;
};

/** One field of a record: its stored key, and how its value is read and written. */
export class Field<T, Held = T | undefined> {
  /** Only for the type of the record's property. */
  declare readonly held: Held;

  constructor(
    readonly key: string,
    private readonly form: Form<T>,
  ) {}

  private but(form: Partial<Form<T>>): Field<T, Held> {
    return new Field<T, Held>(this.key, { ...this.form, ...form });
  }

  /** The value is never absent: it begins with this one, and an absent key reads and an absent value writes as it. */
  or(value: Given<T>): Field<T, T> {
    return this.startsAs(value).storedAs(value) as unknown as Field<T, T>;
  }

  /** What a record made by hand begins with. */
  startsAs(value: Given<T>): Field<T, Held> {
    return this.but({ start: maker(value) });
  }

  /** An absent key reads and an absent value writes as this. Unlike with `or`, a record made by hand begins without. */
  storedAs(value: Given<T>): Field<T, Held> {
    return this.readsAs(value).writesAs(value);
  }

  /** What an absent key reads as. */
  readsAs(value: Given<T>): Field<T, Held> {
    return this.but({ readAbsent: maker(value) });
  }

  /** What an absent value is written as, in place of a key that holds null. */
  writesAs(value: Given<T>): Field<T, Held> {
    const make = maker(value);
    return this.but({ writeAbsent: () => this.form.write(make()) });
  }

  /** An absent value is written as the text "null", which stored documents hold in place of some names. */
  writesNullText(): Field<T, Held> {
    return this.but({ writeAbsent: () => 'null' });
  }

  /** An absent value leaves its key out. */
  leftOutWhenAbsent(): Field<T, Held> {
    return this.but({ writeAbsent: () => undefined });
  }

  /** A document without the value cannot be read. */
  required(): Field<T, Held> {
    return this.but({
      readAbsent: () => {
        throw new UnreadableValue(this.key, 'there');
      },
    });
  }

  /** Others write the key: `toMap` leaves it alone. */
  onlyRead(): Field<T, Held> {
    return this.but({ isWritten: false });
  }

  /** Read from the document's id, not from a key inside it. */
  fromDocumentId(): Field<T, Held> {
    return this.but({ find: ({ map, documentId }) => documentId ?? map[this.key] });
  }

  /** Read from the document's id when its own key is absent. */
  orDocumentId(): Field<T, Held> {
    return this.but({ find: ({ map, documentId }) => map[this.key] ?? documentId });
  }

  /** Read from another key when its own is absent. */
  orKey(key: string): Field<T, Held> {
    return this.but({ find: ({ map }) => map[this.key] ?? map[key] });
  }

  /** Written to its own key, but read from this one, or from the second where that is absent. */
  readFrom(key: string, second = key): Field<T, Held> {
    return this.but({ find: ({ map }) => map[key] ?? map[second] });
  }

  /** What becomes of a value when it is read. */
  adjusted(adjust: (value: T) => T): Field<T, Held> {
    const { read } = this.form;
    return this.but({
      read: (stored, key) => {
        const value = read(stored, key);
        return value === undefined ? undefined : adjust(value);
      },
    });
  }

  /** For a large value that long lists of records never look at: it is read when it is first asked for. */
  readLate(): Field<T, Held> {
    return this.but({ isReadLate: true });
  }

  get isWritten(): boolean {
    return this.form.isWritten ?? true;
  }

  get isReadLate(): boolean {
    return this.form.isReadLate ?? false;
  }

  start(): T | undefined {
    return this.form.start?.();
  }

  read(source: Source): T | undefined {
    const { find, read, readAbsent } = this.form;
    const stored = find ? find(source) : source.map[this.key];
    const value = stored === undefined || stored === null ? undefined : read(stored, this.key);
    return value ?? readAbsent?.();
  }

  write(value: T | undefined, map: StoredMap): void {
    if (!this.isWritten) return;
    const { write, writeAbsent = () => null } = this.form;
    const stored = value === undefined || value === null ? writeAbsent() : write(value);
    if (stored !== undefined) map[this.key] = stored;
  }
}

const maker = <T>(value: Given<T>): (() => T) =>
  typeof value === 'function' ? (value as () => T) : () => copyValue(value);

/** A deep copy. Moments, points and files never change, so they are shared. */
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
