import clsx from 'clsx';
import type { ReactNode, Ref } from 'react';
import { ButtonFrame } from './ButtonFrame.tsx';
import styles from './RoundButton.module.css';

interface Props {
  label: string;
  isOn?: boolean;
  busy?: boolean;
  /** Makes the button look disabled and ignore taps. Unlike a disabled button, it keeps the keyboard focus. */
  isUnavailable?: boolean;
  onClick: (() => unknown) | undefined;
  children: ReactNode;
  className?: string | undefined;
  ref?: Ref<HTMLButtonElement>;
}

/** White icon button on top of a map, a picture or a list. */
export function RoundButton({ label, isOn, isUnavailable, onClick, className, ...button }: Props) {
  return (
    <ButtonFrame
      {...button}
      className={clsx(styles.button, className)}
      aria-label={label}
      aria-pressed={isOn}
      aria-disabled={isUnavailable}
      onClick={isUnavailable ? () => {} : onClick}
    />
  );
}
