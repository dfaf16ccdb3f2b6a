import clsx from 'clsx';
import type { InputHTMLAttributes } from 'react';
import styles from './CustomSwitchButton.module.css';

interface Props extends Omit<InputHTMLAttributes<HTMLInputElement>, 'value' | 'onChange' | 'size'> {
  value: boolean;
  onChange: (value: boolean) => void;
  /** Width in tenths of a rem. */
  size?: number;
}

/**
 * On/off switch. When it is on, its knob is on the left, in Arabic and in English. A check mark next to the knob shows
 * that this position means "on".
 */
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
