import type { ReactNode } from 'react';
import { Barrier } from './Barrier.tsx';
import styles from './Dialog.module.css';
import type { Entry } from './Entry.ts';
import { Guard } from './Guard.tsx';

/** Something in the middle of the screen, over all else. */
export function Dialog({ entry, children }: { entry: Entry; children: ReactNode }) {
  const { dismissOnTouchOutside = true } = entry.options;
  return (
    <div className={styles.outside}>
      {dismissOnTouchOutside && <Barrier close={entry.close} />}
      <div className={styles.dialog} role="dialog" aria-modal="true">
        <Guard>{children}</Guard>
      </div>
    </div>
  );
}
