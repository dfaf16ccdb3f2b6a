import clsx from 'clsx';
import type { ReactNode } from 'react';
import styles from './FooterBar.module.css';

interface Props {
  /** In tenths of a rem. */
  height?: number | undefined;
  className?: string | undefined;
  /** Buttons, shown side by side. For a single button, use `BottomFooterButton` instead. */
  children: ReactNode;
}

/** A white bar at the bottom of a screen. Pass it to `BaseScaffold` or `BackgroundScreen` as `footer`. */
export function FooterBar({ height = 80, className, children }: Props) {
  return (
    <footer className={clsx(styles.bar, className)} style={{ '--height': `${height / 10}rem` }}>
      {children}
    </footer>
  );
}
