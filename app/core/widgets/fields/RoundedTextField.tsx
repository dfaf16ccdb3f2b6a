import clsx from 'clsx';
import { type ChangeEvent, type InputHTMLAttributes, type ReactNode, useId } from 'react';
import { getEnglishNumbersFromArabic, groupThousands, onlyDigits } from '../../localization/numbers.ts';
import styles from './RoundedTextField.module.css';

export interface RoundedTextFieldProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'value' | 'onChange'> {
  value: string;
  onChange: (value: string) => void;
  /** Above the field. Without one, the placeholder is the field's name. */
  label?: string;
  /** What is wrong with the value. */
  error?: string | undefined;
  leading?: ReactNode;
  trailing?: ReactNode;
  /** For prices: 1234 shows as 1,234 while it is typed, and comes so to `onChange`. */
  thousands?: boolean;
  /** Takes digits and nothing else. */
  digitsOnly?: boolean;
}

const numeric = ['numeric', 'decimal', 'tel'];

/** The house's field for a line of text. One for numbers or phones (see `inputMode`) takes Arabic-Indic digits too. */
export function RoundedTextField({
  value,
  onChange,
  label,
  error,
  leading,
  trailing,
  thousands,
  digitsOnly,
  className,
  ...input
}: RoundedTextFieldProps) {
  const id = useId();
  const isNumeric = numeric.includes(input.inputMode ?? '');

  function change({ currentTarget: field }: ChangeEvent<HTMLInputElement>) {
    if (isNumeric) {
      let typed = { text: getEnglishNumbersFromArabic(field.value), caret: field.selectionEnd ?? field.value.length };
      if (digitsOnly) typed = onlyDigits(typed);
      const { text, caret } = thousands ? groupThousands(value, typed) : typed;
      // React leaves a field alone that already shows its value, and so the caret stays where it is put here.
      field.value = text;
      field.setSelectionRange(caret, caret);
    }
    onChange(field.value);
  }

  return (
    <div className={clsx(styles.field, className)}>
      {label && <label htmlFor={id}>{label}</label>}
      <div className={clsx(styles.box, error && styles.wrong)}>
        {leading}
        <input
          id={id}
          aria-label={label ? undefined : input.placeholder}
          aria-invalid={error !== undefined}
          aria-describedby={error && `${id}-error`}
          dir={isNumeric ? 'ltr' : undefined}
          {...input}
          value={value}
          onChange={change}
        />
        {trailing}
      </div>
      {error && (
        <p id={`${id}-error`} role="alert">
          {error}
        </p>
      )}
    </div>
  );
}
