// Creates record classes from a table of fields, which defines the record's type and how to read, write and copy it:
//
//   class Client extends record({ id: text('id'), fullName: text('full_name') }) {}
//   Client.fromMap(map, id), client.toMap(), client.copy({ fullName: 'Sara' }), client.changes()

import type { StoredMap } from '#wire/values.ts';
import { copyValue, type Field, Source } from './Field.ts';

// biome-ignore lint/suspicious/noExplicitAny: each table defines its own field types
type FieldTable = Record<string, Field<any, any>>;
type Values<T extends FieldTable> = { -readonly [Name in keyof T]: T[Name]['valueType'] };

export interface StoredRecord<V = object> {
  /** Returns the complete document to store. */
  toMap(): StoredMap;
  /** Returns a deep copy with the given values replaced. The copy has the same `storedVersion` as the original. */
  copy(values?: Partial<V>): this;
  /** Returns the values that differ from `since` (by default, the stored version). For a new record, returns all. */
  changes(since?: this): StoredMap;
  /** The record as it was last read or stored. Absent for a newly constructed record. Must not be modified. */
  storedVersion(): this | undefined;
  /** Marks the current values as stored. To be called after a successful write. */
  markStored(): void;
}

type RecordConstructor<R> = { new (values?: never): R; readonly fields: FieldTable };

interface RecordClass<T extends FieldTable> {
  new (values?: Partial<Values<T>>): Values<T> & StoredRecord<Values<T>>;
  readonly fields: T;
  fromMap<R>(this: RecordConstructor<R>, map: StoredMap, documentId?: string): R;
  fromMap<R>(this: RecordConstructor<R>, map: StoredMap | undefined, documentId?: string): R | undefined;
}

/**
 * The stored version of each record: the document it was read from, or a copy made by `markStored`. Must not be
 * modified.
 */
const storedVersions = new WeakMap<object, Source | Record<string, unknown>>();

export function record<T extends FieldTable>(table: T): RecordClass<T> {
  const fields = Object.entries(table);
  const eagerFields = fields.filter(([, field]) => !field.isLazy);

  class GeneratedRecord {
    static readonly fields = table;
    [name: string]: unknown;

    constructor(values: Record<string, unknown> | Source = {}) {
      if (values instanceof Source) {
        storedVersions.set(this, values);
        for (const [name, field] of eagerFields) this[name] = field.read(values);
      } else for (const [name, field] of fields) this[name] = values[name] ?? field.initialValue();
    }

    static fromMap(map: StoredMap | undefined, documentId?: string): GeneratedRecord | undefined {
      return map && new this(new Source(map, documentId));
    }

    toMap(): StoredMap {
      const map: StoredMap = {};
      for (const [name, field] of fields) field.write(this[name], map);
      return map;
    }

    copy(values: Record<string, unknown> = {}): this {
      const copy = new (this.constructor as new () => this)();
      for (const [name] of fields)
        (copy as Record<string, unknown>)[name] = name in values ? values[name] : copyValue(this[name]);
      const origin = storedVersions.get(this);
      if (origin) storedVersions.set(copy, origin);
      return copy;
    }

    storedVersion(): this | undefined {
      const origin = storedVersions.get(this);
      return (origin instanceof Source ? new (this.constructor as typeof GeneratedRecord)(origin) : origin) as
        | this
        | undefined;
    }

    changes(before = this.storedVersion()): StoredMap {
      const changes: StoredMap = {};
      for (const [name, field] of fields) {
        if (!field.isWritten || isSame(this[name], before?.[name])) continue;
        changes[field.key] = null;
        field.write(this[name], changes);
      }
      return changes;
    }

    markStored(): void {
      storedVersions.set(this, this.copy());
    }
  }

  for (const [name, field] of fields) if (field.isLazy) defineLazyField(GeneratedRecord.prototype, name, field);

  return GeneratedRecord as unknown as RecordClass<T>;
}

/**
 * Defines a getter that reads the value on first access and then replaces itself with an ordinary property. An
 * unreadable value is logged and replaced by the initial value, because throwing would break the page that shows the
 * record.
 */
function defineLazyField(prototype: object, name: string, field: FieldTable[string]): void {
  const defineValue = (instance: object, value: unknown) =>
    Object.defineProperty(instance, name, { value, writable: true, enumerable: true, configurable: true });
  const read = (source: Source) => {
    try {
      return field.read(source);
    } catch (error) {
      console.warn(`In the document ${source.documentId ?? source.map.id}:`, error);
      return field.initialValue();
    }
  };
  Object.defineProperty(prototype, name, {
    get() {
      const origin = storedVersions.get(this);
      defineValue(this, origin instanceof Source ? read(origin) : undefined);
      return this[name];
    },
    set(value) {
      defineValue(this, value);
    },
  });
}

/** Whether two values would be stored in the same way. Ignores fields that are never written. */
function isSame(one: unknown, other: unknown): boolean {
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return one === other;
  const keys = storedKeys(one);
  return (
    keys.length === storedKeys(other).length &&
    keys.every((key) => isSame(one[key as keyof typeof one], other[key as keyof typeof other]))
  );
}

function storedKeys(value: object): string[] {
  const fields = (value.constructor as { fields?: FieldTable } | null)?.fields;
  return fields ? Object.keys(fields).filter((name) => fields[name]?.isWritten) : Object.keys(value);
}

/** Returns the current list, but reuses the previous object of each record that has not changed. */
export function reuseUnchanged<T extends { id?: string | undefined }>(
  before: readonly T[],
  current: readonly T[],
): T[] {
  const previousById = new Map(before.map((one) => [one.id, one]));
  return current.map((one) => {
    const previous = previousById.get(one.id);
    return previous && (previous === one || isSame(previous, one)) ? previous : one;
  });
}
