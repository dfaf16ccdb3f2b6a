// One table of fields gives a record's type, its reader, its writer and its copy:
//
//   class Client extends record({ id: text('id'), fullName: text('full_name') }) {}
//   Client.fromMap(map, id), client.toMap(), client.copy({ fullName: 'Sara' }), client.changes()

import { encodeMap } from '#wire/encoding.ts';
import type { StoredMap } from '#wire/values.ts';
import { copyValue, type Field } from './fields.ts';

// biome-ignore lint/suspicious/noExplicitAny: the table decides the types, any table will do
type Table = Record<string, Field<any, any>>;
type Values<T extends Table> = { -readonly [Name in keyof T]: T[Name]['held'] };

export interface Stocked {
  /** The whole stored document. */
  toMap(): StoredMap;
  /** Deep and whole, with other values where some are given. It remembers what this one was read from. */
  copy(values?: Partial<this>): this;
  /** The keys whose stored form is another than when the record was read; all that it has when made by hand. */
  changes(): StoredMap;
  /** To be called after a write: what the record holds now is what is stored. */
  remember(): void;
}

type Make<R> = { new (values?: never): R; readonly fields: Table };

export interface RecordClass<T extends Table> {
  new (values?: Partial<Values<T>>): Values<T> & Stocked;
  readonly fields: T;
  fromMap<R>(this: Make<R>, map: StoredMap, documentId?: string): R;
  fromMap<R>(this: Make<R>, map: StoredMap | undefined, documentId?: string): R | undefined;
}

/** The document that a record was read from, as a record that nobody changes. */
const origins = new WeakMap<object, StoredMap>();

export function record<T extends Table>(fields: T): RecordClass<T> {
  const names = Object.keys(fields);

  class Made {
    static readonly fields = fields;
    [name: string]: unknown;

    constructor(values: Record<string, unknown> = {}) {
      for (const name of names) this[name] = values[name] ?? fields[name]?.start();
    }

    static fromMap(map: StoredMap | undefined, documentId?: string): Made | undefined {
      if (map === undefined) return undefined;
      const values: Record<string, unknown> = {};
      for (const name of names) values[name] = fields[name]?.read(map, documentId);
      const made = new this(values);
      // A key that reads as absent stays absent, whatever a record made by hand would begin with.
      for (const name of names) if (values[name] === undefined && fields[name]?.key) made[name] = undefined;
      origins.set(made, map);
      return made;
    }

    toMap(): StoredMap {
      const map: StoredMap = {};
      for (const name of names) fields[name]?.write(this[name], map);
      return map;
    }

    copy(values: Record<string, unknown> = {}): this {
      const Kind = this.constructor as new (values: Record<string, unknown>) => this;
      const copied: Record<string, unknown> = {};
      for (const name of names) copied[name] = copyValue(this[name]);
      const copy = new Kind(copied);
      for (const name of names) (copy as Record<string, unknown>)[name] = name in values ? values[name] : copied[name];
      const origin = origins.get(this);
      if (origin) origins.set(copy, origin);
      return copy;
    }

    changes(): StoredMap {
      const now = this.toMap();
      const origin = origins.get(this);
      if (!origin) return Object.fromEntries(Object.entries(now).filter(([, value]) => value !== null));
      const Kind = this.constructor as typeof Made;
      const before = (Kind.fromMap(origin) as Made).toMap();
      const changed: StoredMap = {};
      for (const key of new Set([...Object.keys(before), ...Object.keys(now)])) {
        const value = now[key] ?? null;
        if (stored(value) !== stored(before[key] ?? null)) changed[key] = value;
      }
      return changed;
    }

    remember(): void {
      origins.set(this, this.toMap());
    }
  }

  return Made as unknown as RecordClass<T>;
}

/** Equal for equal values, in whatever order a map holds its keys. */
function stored(value: StoredMap[string]): string {
  return JSON.stringify(encodeMap({ value }), (_, inner) =>
    inner && typeof inner === 'object' && !Array.isArray(inner)
      ? Object.fromEntries(Object.entries(inner).sort(([a], [b]) => (a < b ? -1 : 1)))
      : inner,
  );
}
