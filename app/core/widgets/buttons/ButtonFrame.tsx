import clsx from 'clsx';
import type { ComponentPropsWithRef } from 'react';
import { Spinner } from '../Spinner.tsx';
import styles from './ButtonFrame.module.css';

export interface ButtonFrameProps extends Omit<ComponentPropsWithRef<'button'>, 'color'> {
  /** The action is running: a spinner takes the place of the label, and taps do nothing. */
  busy?: boolean;
}

/** What all buttons share: a touch area that a thumb hits, and how they answer to touch, waiting and being off. */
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
