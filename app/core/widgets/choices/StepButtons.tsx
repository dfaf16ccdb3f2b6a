import type { ReactNode } from 'react';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import styles from './StepButtons.module.css';

interface Props {
  /** `more` is absent at the upper limit, and `less` at the lower one. */
  more: (() => void) | undefined;
  less: (() => void) | undefined;
  /** The current value, shown between the buttons. */
  children: ReactNode;
}

/** A plus and a minus button around a value. */
export function StepButtons({ more, less, children }: Props) {
  return (
    <div className={styles.counter}>
      <ButtonFrame className={styles.step} onClick={more}>
        +
      </ButtonFrame>
      {children}
      <ButtonFrame className={styles.step} onClick={less}>
        -
      </ButtonFrame>
    </div>
  );
}
