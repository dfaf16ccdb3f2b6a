import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import type { TextKey } from '../../localization/texts/keys.ts';
import { tr } from '../../localization/tr.ts';
import { EnsureCard } from '../frames/Card.tsx';
import { bindField, type FieldBinding } from './binding.ts';
import { RoundedTextArea } from './RoundedTextArea.tsx';
import { RoundedTextField } from './RoundedTextField.tsx';

interface TextKeys {
  /** Shown above the field. Without a label, screen readers announce the hint. */
  label?: TextKey;
  /** Key of the placeholder text. Use `placeholder` instead for an example that is not translated, such as a number. */
  hint?: TextKey;
}

type RowInputProps<Input> = Omit<Input, 'name' | 'value' | 'onChange' | 'label'> & TextKeys;

export type TextRowProps<T> = FieldBinding<T, string> & RowInputProps<ComponentProps<typeof RoundedTextField>>;
type LongTextRowProps<T> = FieldBinding<T, string> & RowInputProps<ComponentProps<typeof RoundedTextArea>>;

/** Form row for a single line of text. Accepts all props of `RoundedTextField`. */
export const TextRow = observer(function TextRow<T>({ model, name, label, hint, ...inputProps }: TextRowProps<T>) {
  const { value = '', onChange } = bindField<T, string>({ model, name });
  return (
    <EnsureCard>
      <RoundedTextField {...inputProps} {...translateTexts({ label, hint })} value={value} onChange={onChange} />
    </EnsureCard>
  );
});

/** Form row for text with several lines. Accepts all props of `RoundedTextArea`. */
export const LongTextRow = observer(function LongTextRow<T>({
  model,
  name,
  label,
  hint,
  ...inputProps
}: LongTextRowProps<T>) {
  const { value = '', onChange } = bindField<T, string>({ model, name });
  return (
    <EnsureCard>
      <RoundedTextArea {...inputProps} {...translateTexts({ label, hint })} value={value} onChange={onChange} />
    </EnsureCard>
  );
});

/** For numbers that are identifiers and not quantities, such as an identity card number. */
export const DigitsRow = <T,>(props: TextRowProps<T>) => <TextRow inputMode="numeric" digitsOnly {...props} />;

const translateTexts = ({ label, hint }: TextKeys) => ({
  label: label && tr(label),
  ...(hint && { placeholder: tr(hint) }),
});
