import clsx from 'clsx';
import type { ReactNode } from 'react';
import styles from './BottomFooterButton.module.css';
import type { ButtonFrameProps } from './ButtonFrame.tsx';
import { FilledButton } from './FilledButton.tsx';

interface Props extends ButtonFrameProps {
  /** Of the bar, in units of the design. */
  height?: number;
  trailing?: ReactNode;
}

/** The main action of a whole screen, on a white bar at its foot. */
export function BottomFooterButton({ height = 80, className, ...button }: Props) {
  return (
    <footer className={clsx(styles.bar, className)} style={{ '--height': `${height / 10}rem` }}>
      <FilledButton {...button} className={styles.button} textSize={18} />
    </footer>
  );
}
