import clsx from 'clsx';
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import styles from './SlidingPages.module.css';

interface Props {
  /** Index of the current page. */
  page: number;
  /** Called when the user swipes to another page. Without it, the pages cannot be swiped. */
  onSwipe?: (page: number) => void;
  /** Rendered at the top of each page, with which it scrolls, such as a `PictureEnd`. */
  top?: ReactNode;
  children: readonly ReactNode[];
}

/** Pages side by side, each filling the available space. A page is mounted when first visible, and stays mounted. */
export function SlidingPages({ page, onSwipe, top, children }: Props) {
  const row = useRef<HTMLDivElement>(null);
  const [seen, setSeen] = useState<readonly number[]>([page]);
  // Mount the new page before the row scrolls to it.
  if (!seen.includes(page)) setSeen([...seen, page]);
  /** The page that was last selected, through the `page` prop or by swiping. -1 before the first render. */
  const goal = useRef(-1);
  /** Whether the row is scrolling to `goal` by itself. The pages that it passes do not count as swiped to. */
  const isTurning = useRef(false);
  /** Timer that runs while the row is scrolling. */
  const untilRest = useRef<ReturnType<typeof setTimeout>>(undefined);

  useLayoutEffect(() => {
    if (page === goal.current) return;
    const isOpen = goal.current >= 0;
    const isSwiped = untilRest.current !== undefined && !isTurning.current;
    goal.current = page;
    isTurning.current = isOpen;
    // While the row moves after a swipe, browsers would undo the scroll. `follow` turns the page once it has stopped.
    if (!isSwiped) turn(row.current as HTMLElement, page, isOpen ? 'smooth' : 'instant');
  }, [page]);

  function follow(element: HTMLElement) {
    const place = placeOf(element);
    const inSight = [Math.floor(place), Math.ceil(place)];
    if (inSight.some((other) => !seen.includes(other))) setSeen([...new Set([...seen, ...inSight])]);

    const nearest = Math.round(place);
    if (onSwipe && !isTurning.current && nearest !== goal.current) {
      goal.current = nearest;
      onSwipe(nearest);
    }
    clearTimeout(untilRest.current);
    untilRest.current = setTimeout(() => {
      untilRest.current = undefined;
      isTurning.current = Math.round(placeOf(element)) !== goal.current;
      if (isTurning.current) turn(element, goal.current, 'smooth');
    }, 100);
  }

  return (
    <div
      ref={row}
      className={clsx(styles.row, onSwipe && styles.swiped)}
      onScroll={({ currentTarget }) => follow(currentTarget)}
      onTouchStart={() => {
        isTurning.current = false;
      }}
    >
      {children.map((content, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: pages never change their position
        <div key={place} className={styles.page} inert={place !== page}>
          {top}
          {seen.includes(place) && content}
        </div>
      ))}
    </div>
  );
}

function turn(row: HTMLElement, page: number, behavior: ScrollBehavior): void {
  row.scrollTo({ left: (row.children[page] as HTMLElement).offsetLeft, behavior });
}

/** Index of the page at the scroll position. A fraction between two pages. */
const placeOf = (row: HTMLElement) => Math.abs(row.scrollLeft) / (row.clientWidth || 1);
