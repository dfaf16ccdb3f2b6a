import { type MouseEvent, type PointerEvent, useRef } from 'react';

/** In milliseconds. */
const long = 500;
/** In pixels: beyond it the finger scrolls. */
const still = 10;

/** Acts when the finger lifts after a long press. Earlier, phones refuse the clipboard. */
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
    /** The click that some browsers send after it is none. */
    onClickCapture(event: MouseEvent) {
      if (wasLong.current) event.stopPropagation();
      wasLong.current = false;
    },
    onContextMenu(event: MouseEvent) {
      event.preventDefault();
    },
  };
}
