import { type ReactNode, useRef } from 'react';
import { Backdrop } from './Backdrop.tsx';
import styles from './Dialog.module.css';
import type { Entry } from './Entry.ts';
import { ErrorBoundary } from './ErrorBoundary.tsx';
import { useTitle } from './useTitle.ts';

/** A modal dialog in the middle of the screen. */
export function Dialog({ entry, children }: { entry: Entry; children: ReactNode }) {
  const { dismissOnTouchOutside = true } = entry.options;
  const dialog = useRef<HTMLDivElement>(null);
  useTitle(dialog, entry.title);
  return (
    <div className={styles.outside}>
      {dismissOnTouchOutside && <Backdrop close={entry.close} />}
      <div ref={dialog} className={styles.dialog} role="dialog" aria-modal="true">
        <ErrorBoundary>{children}</ErrorBoundary>
      </div>
    </div>
  );
}
