import { type RefObject, useLayoutEffect } from 'react';

/** Distance in pixels from the end within which a list counts as scrolled to its end. */
const closeToEnd = 40;

/**
 * Keeps the visible rows in place in a list that grows at both ends.
 *
 * The list must scroll from its lower end, so that rows added above move nothing. This hook corrects the scroll
 * position when rows below the visible ones are added or change their size. Only a list that is scrolled to its end
 * follows new rows. The browsers' own scroll anchoring is not used because it differs between them.
 */
export function useReadingPlace(scroller: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const list = scroller.current as HTMLElement;
    const content = list.firstElementChild as HTMLElement;
    let held: { row: Element; bottom: number; scrolled: number } | undefined;

    const bottomOf = (row: Element) => row.getBoundingClientRect().bottom - list.getBoundingClientRect().top;

    function settle() {
      const isAtEnd = list.scrollTop >= -closeToEnd;
      if (held?.row.isConnected && !isAtEnd) {
        const moved = bottomOf(held.row) - held.bottom + (list.scrollTop - held.scrolled);
        if (Math.abs(moved) >= 1) list.scrollTop += moved;
      }
      const row = isAtEnd ? undefined : lastInSight(content.children, (row) => bottomOf(row) <= list.clientHeight);
      held = row && { row, bottom: bottomOf(row), scrolled: list.scrollTop };
    }

    const sizes = new ResizeObserver(settle);
    sizes.observe(list);
    sizes.observe(content);
    list.addEventListener('scroll', settle, { passive: true });
    return () => {
      sizes.disconnect();
      list.removeEventListener('scroll', settle);
    };
  }, [scroller]);
}

/** The last row whose lower edge is visible, or the first row if there is none. */
function lastInSight(rows: HTMLCollection, endsInSight: (row: Element) => boolean): Element | undefined {
  let [from, to] = [0, rows.length - 1];
  while (from < to) {
    const middle = (from + to + 1) >> 1;
    if (endsInSight(rows[middle] as Element)) from = middle;
    else to = middle - 1;
  }
  return rows[from];
}
