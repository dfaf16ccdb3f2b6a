import { type RefObject, useLayoutEffect } from 'react';

/** In pixels. This close to its end, a list is at its end. */
const closeToEnd = 40;

/**
 * For a list that grows at both ends and scrolls from its lower one. What the person reads stays where it is, whatever
 * comes, grows or shrinks around it; only at its end the list follows what is new. The browsers' own ways to do this
 * differ.
 */
export function useReadingPlace(scroller: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const list = scroller.current as HTMLElement;
    const content = list.firstElementChild as HTMLElement;
    let held: { row: Element; top: number; scrolled: number } | undefined;

    const topOf = (row: Element) => row.getBoundingClientRect().top - list.getBoundingClientRect().top;

    function settle() {
      if (held?.row.isConnected) {
        const moved = topOf(held.row) - held.top + (list.scrollTop - held.scrolled);
        if (Math.abs(moved) >= 1) list.scrollTop += moved;
      }
      const row = list.scrollTop < -closeToEnd && firstInSight(content.children, topOf);
      held = row ? { row, top: topOf(row), scrolled: list.scrollTop } : undefined;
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

/** The first one that shows from its top on. */
function firstInSight(rows: HTMLCollection, topOf: (row: Element) => number): Element | undefined {
  let [from, to] = [0, rows.length - 1];
  while (from < to) {
    const middle = (from + to) >> 1;
    if (topOf(rows[middle] as Element) < 0) from = middle + 1;
    else to = middle;
  }
  return rows[from];
}
