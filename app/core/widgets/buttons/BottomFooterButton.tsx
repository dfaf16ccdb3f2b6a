import clsx from 'clsx';
import styles from './BottomFooterButton.module.css';
import type { ButtonFrameProps } from './ButtonFrame.tsx';
import { FilledButton } from './FilledButton.tsx';

/** The main action of a whole screen, on a white bar at its foot. */
export function BottomFooterButton({ className, ...button }: ButtonFrameProps) {
  return (
    <footer className={clsx(styles.bar, className)}>
      <FilledButton {...button} className={styles.button} textSize={18} />
    </footer>
  );
}
