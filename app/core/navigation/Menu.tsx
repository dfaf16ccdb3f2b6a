import type { CSSProperties, ReactNode } from 'react';
import { Backdrop } from './Backdrop.tsx';
import type { Entry } from './Entry.ts';
import { ErrorBoundary } from './ErrorBoundary.tsx';
import styles from './Menu.module.css';

/** A menu next to the button that opened it, on the side with more space. */
export function Menu({ entry, children }: { entry: Entry; children: ReactNode }) {
  return (
    <>
      <Backdrop close={entry.close} />
      <div className={styles.menu} style={entry.options.anchorRect && placeBeside(entry.options.anchorRect)}>
        <ErrorBoundary>{children}</ErrorBoundary>
      </div>
    </>
  );
}

function placeBeside({ left, right, top, bottom }: DOMRect): CSSProperties {
  const isInLeftHalf = left + right < innerWidth;
  const isInUpperHalf = top + bottom < innerHeight;
  return {
    ...(isInLeftHalf ? { '--left': `${left}px` } : { '--right': `${innerWidth - right}px` }),
    ...(isInUpperHalf ? { top: bottom } : { bottom: innerHeight - top }),
  };
}
