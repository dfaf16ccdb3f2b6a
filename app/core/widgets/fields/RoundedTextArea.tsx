import clsx from 'clsx';
import { type TextareaHTMLAttributes, useId } from 'react';
import styles from './RoundedTextArea.module.css';

interface Props extends Omit<TextareaHTMLAttributes<HTMLTextAreaElement>, 'value' | 'onChange'> {
  value: string;
  onChange: (value: string) => void;
  /** Above the field. Without one, the placeholder is the field's name. */
  label?: string;
  /** How many lines it has at least. It grows with the text. */
  rows?: number;
}

/** The house's field for a text of several lines. */
export function RoundedTextArea({ value, onChange, label, rows = 4, className, ...area }: Props) {
  const id = useId();
  return (
    <div className={clsx(styles.field, className)}>
      {label && <label htmlFor={id}>{label}</label>}
      <textarea
        id={id}
        aria-label={label ? undefined : area.placeholder}
        {...area}
        style={{ '--rows': rows }}
        value={value}
        onChange={({ currentTarget }) => onChange(currentTarget.value)}
      />
    </div>
  );
}
