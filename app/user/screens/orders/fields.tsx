// The cards that the forms of orders are made of. Each writes its own field of the order.

import { runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useId, useState } from 'react';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { type ButtonChoice, ChoicesButtonsPicker } from '#core/widgets/choices/ChoicesButtonsPicker.tsx';
import { RoundedTextArea } from '#core/widgets/forms/RoundedTextArea.tsx';
import { RoundedTextField, type RoundedTextFieldProps } from '#core/widgets/forms/RoundedTextField.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import styles from './fields.module.css';
import forms from './forms.module.css';

/** The fields of an order that hold this. */
type Holding<Value> = {
  [Name in keyof ServiceOrder]-?: Value extends ServiceOrder[Name]
    ? Exclude<ServiceOrder[Name], undefined> extends Value
      ? Name
      : never
    : never;
}[keyof ServiceOrder];

interface FieldProps<Value> {
  order: ServiceOrder;
  name: Holding<Value>;
  label: TextKey;
  hint?: TextKey;
}

const set = (order: ServiceOrder, values: Partial<ServiceOrder>) => runInAction(() => Object.assign(order, values));

const digits = { inputMode: 'numeric', digitsOnly: true } as const satisfies Partial<RoundedTextFieldProps>;

type TextProps = FieldProps<string> & Pick<RoundedTextFieldProps, 'maxLength' | 'phone' | 'autoComplete' | 'inputMode'>;

export const TextField = observer(function TextField({ order, name, label, hint, ...input }: TextProps) {
  return (
    <RoundedTextField
      {...input}
      label={tr(label)}
      placeholder={hint && tr(hint)}
      value={order[name] ?? ''}
      onChange={(text) => set(order, { [name]: text })}
    />
  );
});

export const TextArea = observer(function TextArea({ order, name, label, hint }: FieldProps<string>) {
  return (
    <RoundedTextArea
      label={tr(label)}
      placeholder={hint && tr(hint)}
      value={order[name] ?? ''}
      onChange={(text) => set(order, { [name]: text })}
    />
  );
});

/** For numbers that nobody counts with, such as that of an identity card. */
export const DigitsField = (props: TextProps) => <TextField {...digits} {...props} />;

interface AmountProps extends FieldProps<number> {
  /** After the label. */
  note?: TextKey;
  mayBeZero?: boolean;
  maxLength?: number;
}

/** A whole number, mostly of riyals. One that must be above 0 says so, of an empty field once it was left. */
export const AmountField = observer(function AmountField({
  order,
  name,
  label,
  note,
  hint,
  mayBeZero = false,
  maxLength = 9,
}: AmountProps) {
  const [wasLeft, setWasLeft] = useState(false);
  const value = order[name];
  const isWrong = !mayBeZero && (value === 0 || (wasLeft && value === undefined));
  return (
    <RoundedTextField
      {...digits}
      maxLength={maxLength}
      label={[label, ...(note ? [note] : [])].map((text) => tr(text)).join(' ')}
      placeholder={hint && tr(hint)}
      value={`${value ?? ''}`}
      onChange={(text) => set(order, { [name]: text === '' ? undefined : Number(text) })}
      onBlur={() => setWasLeft(true)}
      error={isWrong ? tr('must_be_non_zero_error') : undefined}
    />
  );
});

interface ChoiceProps<Name extends keyof ServiceOrder> {
  order: ServiceOrder;
  name: Name;
  label: TextKey;
  choices: readonly (readonly [value: Exclude<ServiceOrder[Name], undefined>, label: TextKey])[];
}

export const ChoiceField = observer(function ChoiceField<Name extends keyof ServiceOrder>({
  order,
  name,
  label,
  choices,
}: ChoiceProps<Name>) {
  return (
    <Card label={label}>
      <ChoicesButtonsPicker
        choices={choices.map(([value, text]): ButtonChoice<ServiceOrder[Name]> => ({ value, label: tr(text) }))}
        value={order[name]}
        onChange={(value) => set(order, { [name]: value })}
      />
    </Card>
  );
});

interface DateProps {
  label: TextKey;
  /** The calendar. */
  note: TextKey;
  hint: TextKey;
  /** The day that was picked, as people write it. */
  value: string | undefined;
  onClick: () => unknown;
}

/** A tap anywhere opens the calendar. */
export const DateField = observer(function DateField({ label, note, hint, value, onClick }: DateProps) {
  const id = useId();
  return (
    <RoundedContainer className={styles.card}>
      <h2 id={id}>
        {tr(label)} <small>{tr(note)}</small>
      </h2>
      <button type="button" className={styles.date} aria-labelledby={id} aria-description={value} onClick={onClick}>
        <Icon name="calendar-days" color="chosen" size={16} />
        {value ? <bdi>{value}</bdi> : <span>{tr(hint)}</span>}
      </button>
    </RoundedContainer>
  );
});

/** Something that is no line of text, under its name. */
export const Card = observer(function Card({ label, children }: { label: TextKey; children: ReactNode }) {
  return (
    <RoundedContainer className={styles.card}>
      <h2>{tr(label)}</h2>
      {children}
    </RoundedContainer>
  );
});

/** A field on a card of its own. */
export const Row = ({ children }: { children: ReactNode }) => (
  <RoundedContainer className={forms.card}>{children}</RoundedContainer>
);
