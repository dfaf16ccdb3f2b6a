import clsx from 'clsx';
import { type TextareaHTMLAttributes, useId } from 'react';
import styles from './RoundedTextArea.module.css';

interface Props extends Omit<TextareaHTMLAttributes<HTMLTextAreaElement>, 'value' | 'onChange'> {
  value: string;
  onChange: (value: string) => void;
  /** Above the field. Without one, the placeholder is the field's name. */
  label?: string;
  /** What is wrong with the value. */
  error?: string | undefined;
  /** How many lines it has at least. It grows with the text. */
  rows?: number;
}

/** The house's field for a text of several lines. */
export function RoundedTextArea({ value, onChange, label, error, rows = 4, className, ...area }: Props) {
  const id = useId();
  return (
    <div className={clsx(styles.field, className)}>
      {label && <label htmlFor={id}>{label}</label>}
      <textarea
        id={id}
        aria-label={label ? undefined : area.placeholder}
        aria-invalid={error !== undefined}
        aria-describedby={error && `${id}-error`}
        {...area}
        style={{ '--rows': rows }}
        value={value}
        onChange={({ currentTarget }) => onChange(currentTarget.value)}
      />
      {error && (
        <p id={`${id}-error`} role="alert">
          {error}
        </p>
      )}
    </div>
  );
}
