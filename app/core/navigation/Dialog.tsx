import { type ReactNode, useRef } from 'react';
import { Barrier } from './Barrier.tsx';
import styles from './Dialog.module.css';
import type { Entry } from './Entry.ts';
import { Guard } from './Guard.tsx';
import { useTitle } from './useTitle.ts';

/** A modal dialog in the middle of the screen. */
export function Dialog({ entry, children }: { entry: Entry; children: ReactNode }) {
  const { dismissOnTouchOutside = true } = entry.options;
  const dialog = useRef<HTMLDivElement>(null);
  useTitle(dialog, entry.title);
  return (
    <div className={styles.outside}>
      {dismissOnTouchOutside && <Barrier close={entry.close} />}
      <div ref={dialog} className={styles.dialog} role="dialog" aria-modal="true">
        <Guard>{children}</Guard>
      </div>
    </div>
  );
}
