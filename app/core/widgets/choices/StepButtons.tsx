import type { ReactNode } from 'react';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import styles from './StepButtons.module.css';

interface Props {
  /** Each is absent where it goes no further. */
  more: (() => void) | undefined;
  less: (() => void) | undefined;
  /** What they change. */
  children: ReactNode;
}

/** One more and one less. */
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
