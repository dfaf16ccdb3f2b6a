import type { ReactNode, Ref } from 'react';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import styles from './RoundButton.module.css';

interface Props {
  label: string;
  isOn?: boolean;
  busy?: boolean;
  /** A tap does nothing until what it needs is there. */
  isWaiting?: boolean;
  onClick: (() => unknown) | undefined;
  children: ReactNode;
  ref?: Ref<HTMLButtonElement>;
}

/** White, over the map or the list. */
export function RoundButton({ label, isOn, isWaiting, ...button }: Props) {
  return (
    <ButtonFrame
      {...button}
      className={styles.button}
      aria-label={label}
      aria-pressed={isOn}
      aria-disabled={isWaiting}
    />
  );
}
