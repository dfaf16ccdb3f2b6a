import { type MouseEvent, type PointerEvent, useRef } from 'react';

/** Shortest long press, in milliseconds. */
const long = 500;
/** Largest movement during a long press, in pixels. Beyond it, the finger is scrolling. */
const still = 10;

/**
 * Calls `act` when the finger is lifted after a long press. Phones do not allow access to the clipboard before that.
 */
export function useLongPress(act: () => void) {
  const pressed = useRef<{ at: number; x: number; y: number }>(undefined);
  const wasLong = useRef(false);
  return {
    onPointerDown({ timeStamp: at, clientX: x, clientY: y }: PointerEvent) {
      pressed.current = { at, x, y };
      wasLong.current = false;
    },
    onPointerCancel() {
      pressed.current = undefined;
    },
    onPointerUp({ timeStamp, clientX, clientY }: PointerEvent) {
      const { at = timeStamp, x = clientX, y = clientY } = pressed.current ?? {};
      pressed.current = undefined;
      wasLong.current = timeStamp - at >= long && Math.hypot(clientX - x, clientY - y) < still;
      if (wasLong.current) act();
    },
    /** Ignores the click event that some browsers send after a long press. */
    onClickCapture(event: MouseEvent) {
      if (wasLong.current) event.stopPropagation();
      wasLong.current = false;
    },
    onContextMenu(event: MouseEvent) {
      event.preventDefault();
    },
  };
}
