import clsx from 'clsx';
import type { ReactNode } from 'react';
import styles from './FooterBar.module.css';

interface Props {
  /** In units of the design. */
  height?: number | undefined;
  className?: string | undefined;
  /** Buttons, side by side. One alone is a `BottomFooterButton`. */
  children: ReactNode;
}

/** The white bar at the foot of a screen, for `footer` of its frame. */
export function FooterBar({ height = 80, className, children }: Props) {
  return (
    <footer className={clsx(styles.bar, className)} style={{ '--height': `${height / 10}rem` }}>
      {children}
    </footer>
  );
}
