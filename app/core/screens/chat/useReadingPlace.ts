import { type RefObject, useLayoutEffect } from 'react';

/** In pixels. This close to its end, a list is at its end. */
const closeToEnd = 40;

/**
 * For a list that grows at both ends and scrolls from its lower one, so that nothing moves by what comes above. What the
 * person reads also stays where it is when something comes, grows or shrinks below; only at its end the list follows what
 * is new. The browsers' own ways to do this differ.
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

/** The last one that ends in sight; without any, the first. */
function lastInSight(rows: HTMLCollection, endsInSight: (row: Element) => boolean): Element | undefined {
  let [from, to] = [0, rows.length - 1];
  while (from < to) {
    const middle = (from + to + 1) >> 1;
    if (endsInSight(rows[middle] as Element)) from = middle;
    else to = middle - 1;
  }
  return rows[from];
}
