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
  /** Where the row moves by itself. */
  const goal = useRef<number>(undefined);
  const isOpen = useRef(false);

  useLayoutEffect(() => {
    const element = row.current as HTMLElement;
    const behavior = isOpen.current ? 'smooth' : 'instant';
    isOpen.current = true;
    if (Math.round(placeOf(element)) === page) return;
    goal.current = page;
    element.scrollTo({ left: (element.children[page] as HTMLElement).offsetLeft, behavior });
  }, [page]);

  function follow(element: HTMLElement) {
    const place = placeOf(element);
    const inSight = [Math.floor(place), Math.ceil(place)];
    if (inSight.some((other) => !seen.includes(other))) setSeen([...new Set([...seen, ...inSight])]);

    const nearest = Math.round(place);
    if (nearest === goal.current) goal.current = undefined;
    else if (goal.current === undefined && nearest !== page) onSwipe?.(nearest);
  }

  return (
    <div
      ref={row}
      className={clsx(styles.row, onSwipe && styles.swiped)}
      onScroll={({ currentTarget }) => follow(currentTarget)}
      onTouchStart={() => {
        goal.current = undefined;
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

/** The page at the edge of the row, and between two pages a fraction. */
const placeOf = (row: HTMLElement) => Math.abs(row.scrollLeft) / (row.clientWidth || 1);
