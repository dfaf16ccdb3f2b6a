import clsx from 'clsx';
import type { ComponentPropsWithRef } from 'react';
import { Spinner } from '../Spinner.tsx';
import styles from './ButtonFrame.module.css';

export interface ButtonFrameProps extends Omit<ComponentPropsWithRef<'button'>, 'color'> {
  /** Whether the action is running. A spinner replaces the label, and taps are ignored. */
  busy?: boolean;
}

/** Base of all buttons: a large enough touch area, and the pressed, busy and disabled states. */
export function ButtonFrame({
  busy = false,
  type = 'button',
  disabled,
  onClick,
  className,
  children,
  ...rest
}: ButtonFrameProps) {
  const hasAction = onClick !== undefined || type === 'submit';
  return (
    <button
      {...rest}
      className={clsx(styles.button, busy && styles.busy, className)}
      type={busy ? 'button' : type}
      disabled={disabled || !hasAction}
      aria-busy={busy}
      onClick={busy ? undefined : onClick}
    >
      <span className={styles.content}>{children}</span>
      {busy && <Spinner className={styles.spinner} />}
    </button>
  );
}
