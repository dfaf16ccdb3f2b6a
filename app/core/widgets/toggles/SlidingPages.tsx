import clsx from 'clsx';
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import styles from './SlidingPages.module.css';

interface Props {
  /** The place of the one that shows. */
  page: number;
  /** With it a finger can turn the pages too. */
  onSwipe?: (page: number) => void;
  /** What scrolls away with each page, such as a `PictureEnd`. */
  top?: ReactNode;
  children: readonly ReactNode[];
}

/** Pages side by side, each as large as the space. One is made when it first comes into sight, and then lives on. */
export function SlidingPages({ page, onSwipe, top, children }: Props) {
  const row = useRef<HTMLDivElement>(null);
  const [seen, setSeen] = useState<readonly number[]>([page]);
  // Also before the row has moved there.
  if (!seen.includes(page)) setSeen([...seen, page]);
  /** The page that was chosen last, beside the row or by a finger. Not yet known before the row is first drawn. */
  const goal = useRef(-1);
  /** The row goes there by itself, past other pages if need be. */
  const isTurning = useRef(false);
  /** Runs while the row moves. */
  const untilRest = useRef<ReturnType<typeof setTimeout>>(undefined);

  useLayoutEffect(() => {
    if (page === goal.current) return;
    const isOpen = goal.current >= 0;
    const isSwiped = untilRest.current !== undefined && !isTurning.current;
    goal.current = page;
    isTurning.current = isOpen;
    // What slides on from a finger has to come to rest first: browsers would go back there.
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
        // biome-ignore lint/suspicious/noArrayIndexKey: a page is its place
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

/** The page at the edge of the row, and between two pages a fraction. */
const placeOf = (row: HTMLElement) => Math.abs(row.scrollLeft) / (row.clientWidth || 1);
