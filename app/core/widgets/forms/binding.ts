// Two-way binding between a form row and a field of an observable object. For example, a row with `model={client}` and
// `name="fullName"` reads and writes `client.fullName`.

import { runInAction } from 'mobx';

/** Names of the fields of `T` that can be read and written as a `Value`. */
type FieldName<T, Value> = {
  [Name in keyof T]-?: [Value, Exclude<T[Name], undefined>] extends [T[Name], Value] ? Name : never;
}[keyof T];

export interface FieldBinding<T, Value> {
  /** The object that the form edits. To run code when a field changes, define a setter for the field in this object. */
  model: T;
  name: FieldName<T, Value>;
}

/** Returns the value of the field and a setter. Call `bindField` only while an `observer` component renders. */
export function bindField<T, Value>({ model, name }: FieldBinding<T, Value>) {
  const fields = model as { [Name in FieldName<T, Value>]: Value | undefined };
  return {
    value: fields[name],
    onChange: (value: Value) =>
      runInAction(() => {
        fields[name] = value;
      }),
  };
}
