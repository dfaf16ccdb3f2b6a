import { type RefObject, useEffect, useEffectEvent, useState } from 'react';

interface Point {
  x: number;
  y: number;
  time: number;
}

/** Pixels in a second from which on a movement down is a flick. */
const flick = 600;

const pointOf = (event: TouchEvent): Point => {
  const { clientX: x, clientY: y } = event.changedTouches[0] as Touch;
  return { x, y, time: event.timeStamp };
};

/** Whether something that the finger is on can itself be scrolled towards its top. */
function isScrolled(event: TouchEvent): boolean {
  return event.composedPath().some((part) => part instanceof Element && part.scrollTop > 0);
}

/**
 * Lets a finger draw a sheet down, and closes it after a flick or from its half on. Gives how much of its height it is
 * drawn down, or nothing while no finger holds it.
 */
export function useDragDown(sheet: RefObject<HTMLElement | null>, close: () => void): number | undefined {
  const [drawn, setDrawn] = useState<number>();
  const closeSheet = useEffectEvent(close);

  useEffect(() => {
    const element = sheet.current;
    if (!element) return;
    let from: Point | undefined;
    let latest: Point[] = [];
    const drawnTo = ({ y }: Point) => (from ? Math.max(0, (y - from.y) / element.offsetHeight) : 0);

    function start(event: TouchEvent) {
      if (event.touches.length > 1) return;
      from = pointOf(event);
      latest = [];
    }

    function move(event: TouchEvent) {
      if (!from) return;
      const point = pointOf(event);
      // The first movement decides whether the finger draws the sheet or scrolls what is in it.
      const isAside = point.y - from.y <= Math.abs(point.x - from.x);
      if (latest.length === 0 && (isAside || isScrolled(event))) {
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
      const speed = ((point.y - first.y) / Math.max(point.time - first.time, 1)) * 1000;
      if (speed > flick || drawnTo(point) > 0.5) closeSheet();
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
  }, [sheet]);

  return drawn;
}
