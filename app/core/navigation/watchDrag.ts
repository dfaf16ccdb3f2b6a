import type { SheetEdge } from './Entry.ts';

interface Point {
  x: number;
  y: number;
  time: number;
}

interface DragOptions {
  /** The edge of the screen that the element is dragged towards. */
  edge: SheetEdge;
  canStart?: () => boolean;
  /** Called with the distance dragged towards the edge, in pixels. */
  onMove: (distance: number) => void;
  /** Called with the total distance in pixels, and with the speed during the last 100 ms in pixels per second. */
  onEnd: (distance: number, speed: number) => void;
}

const pointOf = (event: TouchEvent): Point => {
  const { clientX: x, clientY: y } = event.changedTouches[0] as Touch;
  return { x, y, time: event.timeStamp };
};

/** Whether the touched content can still scroll in the direction of the drag. */
function canScroll(event: TouchEvent, towards: SheetEdge): boolean {
  return event.composedPath().some((node) => {
    if (!(node instanceof Element)) return false;
    if (towards === 'bottom') return node.scrollTop > 0;
    const isScrollContainer = /auto|scroll/.test(getComputedStyle(node).overflowY);
    return isScrollContainer && node.scrollTop + node.clientHeight < node.scrollHeight - 1;
  });
}

/**
 * Tracks a finger that drags an element up or down. If the first movement scrolls the content of the element, the touch
 * is ignored. Returns a function that stops tracking.
 */
export function watchDrag(element: HTMLElement, { edge, canStart, onMove, onEnd }: DragOptions): () => void {
  let startPoint: Point | undefined;
  let recentPoints: Point[] = [];
  const distanceDragged = (to: Point, start: Point) => (edge === 'bottom' ? to.y - start.y : start.y - to.y);

  function start(event: TouchEvent) {
    if (event.touches.length > 1 || canStart?.() === false) return;
    startPoint = pointOf(event);
    recentPoints = [];
  }

  function move(event: TouchEvent) {
    if (!startPoint) return;
    const point = pointOf(event);
    const isSideways = distanceDragged(point, startPoint) <= Math.abs(point.x - startPoint.x);
    if (recentPoints.length === 0 && (isSideways || canScroll(event, edge))) {
      startPoint = undefined;
      return;
    }
    event.preventDefault();
    recentPoints = [...recentPoints.filter(({ time }) => point.time - time < 100), point];
    onMove(Math.max(0, distanceDragged(point, startPoint)));
  }

  function end(event: TouchEvent) {
    const [first] = recentPoints;
    if (!startPoint || !first) return;
    const point = pointOf(event);
    const speed = (distanceDragged(point, first) / Math.max(point.time - first.time, 1)) * 1000;
    onEnd(Math.max(0, distanceDragged(point, startPoint)), speed);
    startPoint = undefined;
  }

  const controller = new AbortController();
  const { signal } = controller;
  element.addEventListener('touchstart', start, { passive: true, signal });
  element.addEventListener('touchmove', move, { passive: false, signal });
  element.addEventListener('touchend', end, { signal });
  element.addEventListener('touchcancel', end, { signal });
  return () => controller.abort();
}
