// Two-way binding between a form row and a field of an observable object: `<TextRow of={client} name="fullName" … />`.

import { runInAction } from 'mobx';

/** Names of the fields of `Of` that can be read and written as a `Value`. */
type FieldFor<Of, Value> = {
  [Name in keyof Of]-?: [Value, Exclude<Of[Name], undefined>] extends [Of[Name], Value] ? Name : never;
}[keyof Of];

export interface Bound<Of, Value> {
  /** A state object or a record. If setting the field has side effects, the object needs a setter for it. */
  of: Of;
  name: FieldFor<Of, Value>;
}

/** The current value of the field and a function that changes it. Call this while an `observer` component renders. */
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
