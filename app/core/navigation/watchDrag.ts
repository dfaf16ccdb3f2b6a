import type { SheetEdge } from './Entry.ts';

interface Point {
  x: number;
  y: number;
  time: number;
}

interface Drag {
  /** Towards which edge of the screen the finger draws. */
  towards: SheetEdge;
  canStart?: () => boolean;
  /** How many pixels the finger has come that way. */
  onMove: (distance: number) => void;
  /** The speed is that of the last moments, in pixels a second. */
  onEnd: (distance: number, speed: number) => void;
}

const pointOf = (event: TouchEvent): Point => {
  const { clientX: x, clientY: y } = event.changedTouches[0] as Touch;
  return { x, y, time: event.timeStamp };
};

/** Whether something that the finger is on can itself be scrolled that way. */
function canScroll(event: TouchEvent, towards: SheetEdge): boolean {
  return event.composedPath().some((part) => {
    if (!(part instanceof Element)) return false;
    if (towards === 'bottom') return part.scrollTop > 0;
    const isFrame = /auto|scroll/.test(getComputedStyle(part).overflowY);
    return isFrame && part.scrollTop + part.clientHeight < part.scrollHeight - 1;
  });
}

/**
 * Follows a finger that draws an element up or down. The first movement decides whether it does, or scrolls what is in
 * the element. Answers how to stop.
 */
export function watchDrag(element: HTMLElement, { towards, canStart, onMove, onEnd }: Drag): () => void {
  let from: Point | undefined;
  let latest: Point[] = [];
  const way = (to: Point, start: Point) => (towards === 'bottom' ? to.y - start.y : start.y - to.y);

  function start(event: TouchEvent) {
    if (event.touches.length > 1 || canStart?.() === false) return;
    from = pointOf(event);
    latest = [];
  }

  function move(event: TouchEvent) {
    if (!from) return;
    const point = pointOf(event);
    const isAside = way(point, from) <= Math.abs(point.x - from.x);
    if (latest.length === 0 && (isAside || canScroll(event, towards))) {
      from = undefined;
      return;
    }
    event.preventDefault();
    latest = [...latest.filter(({ time }) => point.time - time < 100), point];
    onMove(Math.max(0, way(point, from)));
  }

  function end(event: TouchEvent) {
    const [first] = latest;
    if (!from || !first) return;
    const point = pointOf(event);
    const speed = (way(point, first) / Math.max(point.time - first.time, 1)) * 1000;
    onEnd(Math.max(0, way(point, from)), speed);
    from = undefined;
  }

  const stop = new AbortController();
  const { signal } = stop;
  element.addEventListener('touchstart', start, { passive: true, signal });
  element.addEventListener('touchmove', move, { passive: false, signal });
  element.addEventListener('touchend', end, { signal });
  element.addEventListener('touchcancel', end, { signal });
  return () => stop.abort();
}
