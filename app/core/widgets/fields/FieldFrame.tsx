import clsx from 'clsx';
import { type ReactNode, useId } from 'react';
import styles from './FieldFrame.module.css';

export interface FieldProps {
  value: string;
  onChange: (value: string) => void;
  /** Above the field. Without one, the placeholder is the field's name. */
  label?: string;
  /** What is wrong with the value. */
  error?: string | undefined;
}

interface Props extends Pick<FieldProps, 'label' | 'error'> {
  placeholder: string | undefined;
  className?: string | undefined;
  /** The field itself, which takes what joins it to its texts. */
  children: (texts: {
    id: string;
    'aria-label': string | undefined;
    'aria-invalid': boolean;
    'aria-describedby': string | undefined;
  }) => ReactNode;
}

/** A field between its name and what is wrong with it. */
export function FieldFrame({ label, error, placeholder, className, children }: Props) {
  const id = useId();
  return (
    <div className={clsx(styles.field, className)}>
      {label && <label htmlFor={id}>{label}</label>}
      {children({
        id,
        'aria-label': label ? undefined : placeholder,
        'aria-invalid': error !== undefined,
        'aria-describedby': error && `${id}-error`,
      })}
      {error && (
        <p id={`${id}-error`} role="alert">
          {error}
        </p>
      )}
    </div>
  );
}
