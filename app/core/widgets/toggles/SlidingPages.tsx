import clsx from 'clsx';
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import styles from './SlidingPages.module.css';

interface Props {
  /** Index of the current page. */
  page: number;
  /** Called when the user swipes to another page. Without it, the pages cannot be swiped. */
  onSwipe?: (page: number) => void;
  /** Shown at the top of each page, for example a `BackgroundImageEnd`. It scrolls with the page. */
  pageHeader?: ReactNode;
  children: readonly ReactNode[];
}

/** Pages side by side, each filling the available space. A page is mounted when first visible, and stays mounted. */
export function SlidingPages({ page, onSwipe, pageHeader, children }: Props) {
  const row = useRef<HTMLDivElement>(null);
  const [mountedPages, setMountedPages] = useState<readonly number[]>([page]);
  // Mount the new page before the row scrolls to it.
  if (!mountedPages.includes(page)) setMountedPages([...mountedPages, page]);
  /** The page that was most recently selected, through the `page` prop or by swiping. -1 before the first render. */
  const targetPage = useRef(-1);
  /** Whether the row is scrolling to `targetPage` automatically. The pages that it passes do not trigger `onSwipe`. */
  const isAutoScrolling = useRef(false);
  /** Each scroll event restarts this timer, so it fires when the row has stopped scrolling. */
  const scrollTimer = useRef<ReturnType<typeof setTimeout>>(undefined);

  useLayoutEffect(() => {
    if (page === targetPage.current) return;
    const hasRendered = targetPage.current >= 0;
    const isSwiping = scrollTimer.current !== undefined && !isAutoScrolling.current;
    targetPage.current = page;
    isAutoScrolling.current = hasRendered;
    // Browsers undo a scroll that starts while the row is still moving after a swipe. In that case, `handleScroll`
    // scrolls to the page when the row has stopped.
    if (!isSwiping) scrollToPage(row.current as HTMLElement, page, hasRendered ? 'smooth' : 'instant');
  }, [page]);

  function handleScroll(element: HTMLElement) {
    const position = scrollPosition(element);
    const visiblePages = [Math.floor(position), Math.ceil(position)];
    if (visiblePages.some((index) => !mountedPages.includes(index)))
      setMountedPages([...new Set([...mountedPages, ...visiblePages])]);

    const nearestPage = Math.round(position);
    if (onSwipe && !isAutoScrolling.current && nearestPage !== targetPage.current) {
      targetPage.current = nearestPage;
      onSwipe(nearestPage);
    }
    clearTimeout(scrollTimer.current);
    scrollTimer.current = setTimeout(() => {
      scrollTimer.current = undefined;
      isAutoScrolling.current = Math.round(scrollPosition(element)) !== targetPage.current;
      if (isAutoScrolling.current) scrollToPage(element, targetPage.current, 'smooth');
    }, 100);
  }

  return (
    <div
      ref={row}
      className={clsx(styles.row, onSwipe && styles.swiped)}
      onScroll={({ currentTarget }) => handleScroll(currentTarget)}
      onTouchStart={() => {
        isAutoScrolling.current = false;
      }}
    >
      {children.map((content, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: pages never change their position
        <div key={index} className={styles.page} inert={index !== page}>
          {pageHeader}
          {mountedPages.includes(index) && content}
        </div>
      ))}
    </div>
  );
}

function scrollToPage(row: HTMLElement, page: number, behavior: ScrollBehavior): void {
  row.scrollTo({ left: (row.children[page] as HTMLElement).offsetLeft, behavior });
}

/** The scroll position as a page index, such as 0.5 halfway between the first two pages. */
const scrollPosition = (row: HTMLElement) => Math.abs(row.scrollLeft) / (row.clientWidth || 1);
