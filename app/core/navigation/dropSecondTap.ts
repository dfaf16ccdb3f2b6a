import type { MouseEvent } from 'react';

/** In milliseconds and pixels, between the taps of a double one. */
const quick = 300;
const near = 40;

let first: { hit: Element; at: number; x: number; y: number } | undefined;

/**
 * The second tap of a double one is not meant for what has come in place of what the first one hit. For the click, and for
 * the press before it, which would select the text there.
 */
export function dropSecondTap(event: MouseEvent): void {
  const { target, timeStamp: at, clientX: x, clientY: y } = event;
  const isSecond = first !== undefined && at - first.at < quick && (event.detail > 1 || isAgain(event, first));
  if (isSecond && (!first?.hit.isConnected || first.hit.closest('[inert]'))) {
    event.stopPropagation();
    event.preventDefault();
  } else {
    const touched = target as Element;
    first = { hit: touched.closest('button, a') ?? touched, at, x, y };
  }
}

/** iPhones do not count the taps of a finger. */
function isAgain({ detail: taps, clientX, clientY, nativeEvent }: MouseEvent, { x, y }: { x: number; y: number }) {
  const { pointerType } = nativeEvent as Partial<PointerEvent>;
  return taps === 1 && pointerType !== 'mouse' && Math.hypot(clientX - x, clientY - y) < near;
}
