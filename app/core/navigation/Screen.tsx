import type { ReactNode } from 'react';
import { ErrorBoundary } from './ErrorBoundary.tsx';
import styles from './Screen.module.css';

/** A full-size screen. It scrolls as a whole, unless its content has its own scroll containers. */
export function Screen({ children }: { children: ReactNode }) {
  return (
    <div className={styles.screen}>
      <ErrorBoundary>{children}</ErrorBoundary>
    </div>
  );
}
