import type { ReactNode } from 'react';
import { Guard } from './Guard.tsx';
import styles from './Screen.module.css';

/** A screen scrolls as a whole, unless it brings its own scrolling parts. */
export function Screen({ children }: { children: ReactNode }) {
  return (
    <div className={styles.screen}>
      <Guard>{children}</Guard>
    </div>
  );
}
