import type { ReactNode } from 'react';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import styles from './StepButtons.module.css';

interface Props {
  /** `onIncrement` is absent at the upper limit, and `onDecrement` at the lower one. */
  onIncrement: (() => void) | undefined;
  onDecrement: (() => void) | undefined;
  /** The current value, shown between the buttons. */
  children: ReactNode;
}

/** A plus and a minus button around a value. */
export function StepButtons({ onIncrement, onDecrement, children }: Props) {
  return (
    <div className={styles.counter}>
      <ButtonFrame className={styles.step} onClick={onIncrement}>
        +
      </ButtonFrame>
      {children}
      <ButtonFrame className={styles.step} onClick={onDecrement}>
        -
      </ButtonFrame>
    </div>
  );
}
