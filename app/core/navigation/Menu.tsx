import type { CSSProperties, ReactNode } from 'react';
import { Barrier } from './Barrier.tsx';
import type { Entry } from './Entry.ts';
import { Guard } from './Guard.tsx';
import styles from './Menu.module.css';

/** A menu next to the button that opened it, on the side with more space. */
export function Menu({ entry, children }: { entry: Entry; children: ReactNode }) {
  return (
    <>
      <Barrier close={entry.close} />
      <div className={styles.menu} style={entry.options.opener && placeBeside(entry.options.opener)}>
        <Guard>{children}</Guard>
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
