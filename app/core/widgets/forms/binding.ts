// A row of a form writes a field of an observable object: `<TextRow of={client} name="fullName" … />`.

import { runInAction } from 'mobx';

/** The names of the fields that can hold such a value. */
type FieldFor<Of, Value> = {
  [Name in keyof Of]-?: [Value, Exclude<Of[Name], undefined>] extends [Of[Name], Value] ? Name : never;
}[keyof Of];

export interface Bound<Of, Value> {
  /** A state object or a record. Where a value has consequences, the object has a setter for it. */
  of: Of;
  name: FieldFor<Of, Value>;
}

/** What the field holds now, and how it gets another value. To be called while drawing, by an observer. */
export function bind<Of, Value>({ of, name }: Bound<Of, Value>) {
  const fields = of as { [Name in FieldFor<Of, Value>]: Value | undefined };
  return {
    value: fields[name],
    onChange: (value: Value) =>
      runInAction(() => {
        fields[name] = value;
      }),
  };
}
