import { type RefObject, useLayoutEffect, useRef } from 'react';

/**
 * Makes a textarea grow with its text, up to the `max-height` of its style. It replaces `field-sizing: content`, which
 * most iPhones do not support.
 */
export function useAutoGrowTextarea(): RefObject<HTMLTextAreaElement | null> {
  const area = useRef<HTMLTextAreaElement>(null);
  useLayoutEffect(() => {
    if (!area.current || CSS.supports('field-sizing', 'content')) return;
    const { style, offsetHeight } = area.current;
    // The margin keeps the page at the same height while measuring. If the page became shorter, it could jump to
    // another scroll position.
    style.marginBlockEnd = `${offsetHeight}px`;
    style.height = '0';
    style.height = `${area.current.scrollHeight}px`;
    style.marginBlockEnd = '';
  });
  return area;
}
