import clsx from 'clsx';
import { type CSSProperties, type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { watchDrag } from '../../navigation/watchDrag.ts';
import { Spinner } from '../Spinner.tsx';
import styles from './PullToRefresh.module.css';

interface Props {
  /** Reloads the list. Until the promise settles, the current content stays visible below a spinner. */
  refresh: () => Promise<unknown> | undefined;
  className?: string | undefined;
  children: ReactNode;
}

/** In pixels: how far the user must pull to refresh, and how far the spinner moves down at most. */
const enough = 80;
const furthest = 120;

/** A list that is reloaded when the user pulls it down beyond its top. */
export function PullToRefresh({ refresh, className, children }: Props) {
  const list = useRef<HTMLDivElement>(null);
  const [pulled, setPulled] = useState(0);
  const [isRefreshing, setIsRefreshing] = useState(false);

  const readAgain = useEffectEvent(async () => {
    setIsRefreshing(true);
    try {
      await refresh();
    } finally {
      setIsRefreshing(false);
    }
  });
  const canStart = useEffectEvent(() => !isRefreshing);

  useEffect(
    () =>
      watchDrag(list.current as HTMLElement, {
        towards: 'bottom',
        canStart: () => canStart(),
        onMove: (distance) => setPulled(Math.min(distance, furthest)),
        onEnd(distance) {
          setPulled(0);
          if (distance >= enough) void readAgain();
        },
      }),
    [],
  );

  return (
    <div ref={list} className={clsx(styles.list, className)} aria-busy={isRefreshing}>
      <span
        className={clsx(styles.spinner, pulled > 0 && styles.held)}
        style={{ '--pulled': isRefreshing ? enough : pulled } as CSSProperties}
      >
        {(isRefreshing || pulled > 0) && <Spinner />}
      </span>
      {children}
    </div>
  );
}
