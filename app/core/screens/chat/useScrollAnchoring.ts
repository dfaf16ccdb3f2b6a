import { type RefObject, useLayoutEffect } from 'react';

/** New rows scroll into view if the list is at most this far from its bottom, in pixels. */
const bottomTolerance = 40;

/**
 * Keeps the visible rows in place when others are added or resized. A list that is scrolled to its bottom stays there.
 *
 * The list must have `flex-direction: column-reverse`, so that rows added above do not move the visible ones. For rows
 * below, this hook corrects the scroll position, because the scroll anchoring of browsers differs.
 */
export function useScrollAnchoring(scroller: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const list = scroller.current as HTMLElement;
    const content = list.firstElementChild as HTMLElement;
    let anchor: { row: Element; bottom: number; scrollTop: number } | undefined;

    const bottomOf = (row: Element) => row.getBoundingClientRect().bottom - list.getBoundingClientRect().top;

    function updateAnchor() {
      const isAtBottom = list.scrollTop >= -bottomTolerance;
      if (anchor?.row.isConnected && !isAtBottom) {
        const shift = bottomOf(anchor.row) - anchor.bottom + (list.scrollTop - anchor.scrollTop);
        if (Math.abs(shift) >= 1) list.scrollTop += shift;
      }
      const row = isAtBottom
        ? undefined
        : findLastVisible(content.children, (row) => bottomOf(row) <= list.clientHeight);
      anchor = row && { row, bottom: bottomOf(row), scrollTop: list.scrollTop };
    }

    const resizeObserver = new ResizeObserver(updateAnchor);
    resizeObserver.observe(list);
    resizeObserver.observe(content);
    list.addEventListener('scroll', updateAnchor, { passive: true });
    return () => {
      resizeObserver.disconnect();
      list.removeEventListener('scroll', updateAnchor);
    };
  }, [scroller]);
}

/** The last row whose lower edge is visible, or the first row if there is none. */
function findLastVisible(rows: HTMLCollection, isEndVisible: (row: Element) => boolean): Element | undefined {
  let [from, to] = [0, rows.length - 1];
  while (from < to) {
    const middle = (from + to + 1) >> 1;
    if (isEndVisible(rows[middle] as Element)) from = middle;
    else to = middle - 1;
  }
  return rows[from];
}
