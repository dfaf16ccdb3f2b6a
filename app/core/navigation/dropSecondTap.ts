import type { MouseEvent } from 'react';

/** In milliseconds, between the taps of a double one. */
const quick = 300;

let first: { hit: Element; at: number } | undefined;

/**
 * The second tap of a double one is not meant for what has come in place of what the first one hit. For the click, and for
 * the press before it, which would select the text there.
 */
export function dropSecondTap(event: MouseEvent): void {
  const { target, timeStamp: at, detail: taps } = event;
  const isSecond = first !== undefined && taps > 1 && at - first.at < quick;
  if (isSecond && (!first?.hit.isConnected || first.hit.closest('[inert]'))) {
    event.stopPropagation();
    event.preventDefault();
  } else {
    const touched = target as Element;
    first = { hit: touched.closest('button, a') ?? touched, at };
  }
}
