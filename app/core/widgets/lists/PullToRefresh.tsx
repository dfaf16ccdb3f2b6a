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

/** How far the user must pull to refresh the list, in pixels. */
const refreshDistance = 80;
/** How far the spinner can move down, in pixels. */
const maxDistance = 120;

/** A list that is reloaded when the user pulls it down beyond its top. */
export function PullToRefresh({ refresh, className, children }: Props) {
  const list = useRef<HTMLDivElement>(null);
  const [pullDistance, setPullDistance] = useState(0);
  const [isRefreshing, setIsRefreshing] = useState(false);

  const runRefresh = useEffectEvent(async () => {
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
        edge: 'bottom',
        canStart: () => canStart(),
        onMove: (distance) => setPullDistance(Math.min(distance, maxDistance)),
        onEnd(distance) {
          setPullDistance(0);
          if (distance >= refreshDistance) void runRefresh();
        },
      }),
    [],
  );

  return (
    <div ref={list} className={clsx(styles.list, className)} aria-busy={isRefreshing}>
      <span
        className={clsx(styles.spinner, pullDistance > 0 && styles.held)}
        style={{ '--pulled': isRefreshing ? refreshDistance : pullDistance } as CSSProperties}
      >
        {(isRefreshing || pullDistance > 0) && <Spinner />}
      </span>
      {children}
    </div>
  );
}
