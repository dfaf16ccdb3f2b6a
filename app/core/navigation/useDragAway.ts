import { type RefObject, useEffect, useState } from 'react';
import type { Entry, SheetEdge } from './Entry.ts';

interface Point {
  x: number;
  y: number;
  time: number;
}

/** Pixels in a second from which on a movement is a flick. */
const flick = 600;

const pointOf = (event: TouchEvent): Point => {
  const { clientX: x, clientY: y } = event.changedTouches[0] as Touch;
  return { x, y, time: event.timeStamp };
};

/** Whether something that the finger is on can itself be scrolled that way. */
function canScroll(event: TouchEvent, edge: SheetEdge): boolean {
  return event.composedPath().some((part) => {
    if (!(part instanceof Element)) return false;
    if (edge === 'bottom') return part.scrollTop > 0;
    const isFrame = /auto|scroll/.test(getComputedStyle(part).overflowY);
    return isFrame && part.scrollTop + part.clientHeight < part.scrollHeight - 1;
  });
}

/**
 * Lets a finger draw a sheet back to the edge that it came from, and closes it after a flick or from its half on. Gives
 * how much of its height it is drawn away, or nothing while no finger holds it.
 */
export function useDragAway(sheet: RefObject<HTMLElement | null>, edge: SheetEdge, entry: Entry): number | undefined {
  const [drawn, setDrawn] = useState<number>();

  useEffect(() => {
    const element = sheet.current;
    if (!element) return;
    let from: Point | undefined;
    let latest: Point[] = [];
    const way = (to: Point, start: Point) => (edge === 'bottom' ? to.y - start.y : start.y - to.y);
    const drawnTo = (point: Point) => (from ? Math.max(0, way(point, from) / element.offsetHeight) : 0);

    function start(event: TouchEvent) {
      if (event.touches.length > 1 || entry.isFixed) return;
      from = pointOf(event);
      latest = [];
    }

    function move(event: TouchEvent) {
      if (!from) return;
      const point = pointOf(event);
      // The first movement decides whether the finger draws the sheet or scrolls what is in it.
      const isAside = way(point, from) <= Math.abs(point.x - from.x);
      if (latest.length === 0 && (isAside || canScroll(event, edge))) {
        from = undefined;
        return;
      }
      event.preventDefault();
      latest = [...latest.filter(({ time }) => point.time - time < 100), point];
      setDrawn(drawnTo(point));
    }

    function end(event: TouchEvent) {
      const [first] = latest;
      if (!from || !first) return;
      const point = pointOf(event);
      const speed = (way(point, first) / Math.max(point.time - first.time, 1)) * 1000;
      if (speed > flick || drawnTo(point) > 0.5) entry.close();
      else setDrawn(undefined);
      from = undefined;
    }

    element.addEventListener('touchstart', start, { passive: true });
    element.addEventListener('touchmove', move, { passive: false });
    element.addEventListener('touchend', end);
    element.addEventListener('touchcancel', end);
    return () => {
      element.removeEventListener('touchstart', start);
      element.removeEventListener('touchmove', move);
      element.removeEventListener('touchend', end);
      element.removeEventListener('touchcancel', end);
    };
  }, [sheet, edge, entry]);

  return drawn;
}
