import type { SheetEdge } from './Entry.ts';

interface Point {
  x: number;
  y: number;
  time: number;
}

interface Drag {
  /** The edge of the screen that the element is dragged towards. */
  towards: SheetEdge;
  canStart?: () => boolean;
  /** Called with the distance dragged towards the edge, in pixels. */
  onMove: (distance: number) => void;
  /** Called with the whole distance, and the speed during the last 100 ms in pixels per second. */
  onEnd: (distance: number, speed: number) => void;
}

const pointOf = (event: TouchEvent): Point => {
  const { clientX: x, clientY: y } = event.changedTouches[0] as Touch;
  return { x, y, time: event.timeStamp };
};

/** Whether an element under the finger can itself be scrolled in that direction. */
function canScroll(event: TouchEvent, towards: SheetEdge): boolean {
  return event.composedPath().some((part) => {
    if (!(part instanceof Element)) return false;
    if (towards === 'bottom') return part.scrollTop > 0;
    const isFrame = /auto|scroll/.test(getComputedStyle(part).overflowY);
    return isFrame && part.scrollTop + part.clientHeight < part.scrollHeight - 1;
  });
}

/**
 * Tracks a finger that drags an element up or down. The first movement decides whether the finger drags the element or
 * scrolls its content. Returns a function that stops tracking.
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
