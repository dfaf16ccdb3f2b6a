import clsx from 'clsx';
import type { InputHTMLAttributes } from 'react';
import styles from './CustomSwitchButton.module.css';

interface Props extends Omit<InputHTMLAttributes<HTMLInputElement>, 'value' | 'onChange' | 'size'> {
  value: boolean;
  onChange: (value: boolean) => void;
  /** Its width in units of the design. */
  size?: number;
}

/** Turns one thing on or off. Its knob is at the left when it is on, in both languages. */
export function CustomSwitchButton({ value, onChange, size = 55, className, style, ...input }: Props) {
  return (
    <input
      {...input}
      type="checkbox"
      role="switch"
      className={clsx(styles.switch, className)}
      style={{ fontSize: `${size / 10}rem`, ...style }}
      checked={value}
      aria-checked={value}
      onChange={({ currentTarget }) => onChange(currentTarget.checked)}
    />
  );
}
