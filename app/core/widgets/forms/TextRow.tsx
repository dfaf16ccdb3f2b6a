import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import type { TextKey } from '../../localization/texts/keys.ts';
import { tr } from '../../localization/tr.ts';
import { OwnCard } from '../frames/Card.tsx';
import { type Bound, bind } from './binding.ts';
import { RoundedTextArea } from './RoundedTextArea.tsx';
import { RoundedTextField } from './RoundedTextField.tsx';

interface Texts {
  /** Shown above the field. Without a label, screen readers announce the hint. */
  label?: TextKey;
  /** Key of the placeholder text. Use `placeholder` instead for an example that is not translated, such as a number. */
  hint?: TextKey;
}

type Field<Input> = Omit<Input, 'name' | 'value' | 'onChange' | 'label'> & Texts;

export type TextRowProps<Of> = Bound<Of, string> & Field<ComponentProps<typeof RoundedTextField>>;
type LongTextRowProps<Of> = Bound<Of, string> & Field<ComponentProps<typeof RoundedTextArea>>;

/** A single line of text. Accepts all props of `RoundedTextField`. */
export const TextRow = observer(function TextRow<Of>({ of, name, label, hint, ...field }: TextRowProps<Of>) {
  const { value = '', onChange } = bind<Of, string>({ of, name });
  return (
    <OwnCard>
      <RoundedTextField {...field} {...namesOf({ label, hint })} value={value} onChange={onChange} />
    </OwnCard>
  );
});

/** Text with several lines. Accepts all props of `RoundedTextArea`. */
export const LongTextRow = observer(function LongTextRow<Of>({
  of,
  name,
  label,
  hint,
  ...field
}: LongTextRowProps<Of>) {
  const { value = '', onChange } = bind<Of, string>({ of, name });
  return (
    <OwnCard>
      <RoundedTextArea {...field} {...namesOf({ label, hint })} value={value} onChange={onChange} />
    </OwnCard>
  );
});

/** For numbers that are identifiers and not quantities, such as an identity card number. */
export const DigitsRow = <Of,>(props: TextRowProps<Of>) => <TextRow inputMode="numeric" digitsOnly {...props} />;

const namesOf = ({ label, hint }: Texts) => ({ label: label && tr(label), ...(hint && { placeholder: tr(hint) }) });
