import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import type { TextKey } from '../../localization/texts/keys.ts';
import { tr } from '../../localization/tr.ts';
import { OwnCard } from '../frames/Card.tsx';
import { type Bound, bind } from './binding.ts';
import { RoundedTextArea } from './RoundedTextArea.tsx';
import { RoundedTextField } from './RoundedTextField.tsx';

interface Texts {
  /** Above the field. Without one, the hint is the field's name. */
  label?: TextKey;
  /** In the field, as long as it is empty. An example that is no text is a `placeholder`. */
  hint?: TextKey;
}

type Field<Input> = Omit<Input, 'name' | 'value' | 'onChange' | 'label'> & Texts;

export type TextRowProps<Of> = Bound<Of, string> & Field<ComponentProps<typeof RoundedTextField>>;
type LongTextRowProps<Of> = Bound<Of, string> & Field<ComponentProps<typeof RoundedTextArea>>;

/** A line of text. It takes all that a `RoundedTextField` does. */
export const TextRow = observer(function TextRow<Of>({ of, name, label, hint, ...field }: TextRowProps<Of>) {
  const { value = '', onChange } = bind<Of, string>({ of, name });
  return (
    <OwnCard>
      <RoundedTextField {...field} {...namesOf({ label, hint })} value={value} onChange={onChange} />
    </OwnCard>
  );
});

/** A text of several lines. */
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

/** For numbers that nobody counts with, such as that of an identity card. */
export const DigitsRow = <Of,>(props: TextRowProps<Of>) => <TextRow inputMode="numeric" digitsOnly {...props} />;

const namesOf = ({ label, hint }: Texts) => ({ label: label && tr(label), ...(hint && { placeholder: tr(hint) }) });
