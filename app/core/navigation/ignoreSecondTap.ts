import type { MouseEvent } from 'react';

/** Maximum time in milliseconds and maximum distance in pixels between the two taps of a double tap. */
const maxIntervalMs = 300;
const maxDistance = 40;

let firstTap: { element: Element; time: number; x: number; y: number } | undefined;

/**
 * Ignores the second tap of a double tap if the first tap has closed or covered the tapped element. Otherwise the
 * second tap would hit the new content. Must be called for `click` and for `mousedown` events, because the second
 * `mousedown` of a double tap selects text.
 */
export function ignoreSecondTap(event: MouseEvent): void {
  const { target, timeStamp: time, clientX: x, clientY: y } = event;
  const isSecondTap =
    firstTap !== undefined &&
    time - firstTap.time < maxIntervalMs &&
    (event.detail > 1 || isSecondTouch(event, firstTap));
  if (isSecondTap && (!firstTap?.element.isConnected || firstTap.element.closest('[inert]'))) {
    event.stopPropagation();
    event.preventDefault();
  } else {
    const touched = target as Element;
    firstTap = { element: touched.closest('button, a') ?? touched, time, x, y };
  }
}

/** Recognizes the second tap by its position, because iPhones do not count taps: `detail` is always 1. */
function isSecondTouch(
  { detail: taps, clientX, clientY, nativeEvent }: MouseEvent,
  { x, y }: { x: number; y: number },
) {
  const { pointerType } = nativeEvent as Partial<PointerEvent>;
  return taps === 1 && pointerType !== 'mouse' && Math.hypot(clientX - x, clientY - y) < maxDistance;
}
