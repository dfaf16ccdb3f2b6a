import { type MouseEvent, type PointerEvent, useRef } from 'react';

/** Minimum duration of a long press, in milliseconds. */
const minPressMs = 500;
/** Maximum movement during a long press, in pixels. If the finger moves further, it is scrolling. */
const maxMovement = 10;

/** Calls `onLongPress` only when the finger is lifted, because phones block copying text before that. */
export function useLongPress(onLongPress: () => void) {
  const pressStart = useRef<{ at: number; x: number; y: number }>(undefined);
  const wasLongPress = useRef(false);
  return {
    onPointerDown({ timeStamp: at, clientX: x, clientY: y }: PointerEvent) {
      pressStart.current = { at, x, y };
      wasLongPress.current = false;
    },
    onPointerCancel() {
      pressStart.current = undefined;
    },
    onPointerUp({ timeStamp, clientX, clientY }: PointerEvent) {
      const { at = timeStamp, x = clientX, y = clientY } = pressStart.current ?? {};
      pressStart.current = undefined;
      wasLongPress.current = timeStamp - at >= minPressMs && Math.hypot(clientX - x, clientY - y) < maxMovement;
      if (wasLongPress.current) onLongPress();
    },
    /** Ignores the click event that some browsers send after a long press. */
    onClickCapture(event: MouseEvent) {
      if (wasLongPress.current) event.stopPropagation();
      wasLongPress.current = false;
    },
    onContextMenu(event: MouseEvent) {
      event.preventDefault();
    },
  };
}
