import clsx from 'clsx';
import type { ReactNode, Ref } from 'react';
import { ButtonFrame } from './ButtonFrame.tsx';
import styles from './RoundButton.module.css';

interface Props {
  label: string;
  isOn?: boolean;
  busy?: boolean;
  /** A tap does nothing until what it needs is there. */
  isWaiting?: boolean;
  onClick: (() => unknown) | undefined;
  children: ReactNode;
  className?: string | undefined;
  ref?: Ref<HTMLButtonElement>;
}

/** White, over a map, a picture or a list. */
export function RoundButton({ label, isOn, isWaiting, className, ...button }: Props) {
  return (
    <ButtonFrame
      {...button}
      className={clsx(styles.button, className)}
      aria-label={label}
      aria-pressed={isOn}
      aria-disabled={isWaiting}
    />
  );
}
