import { type RefObject, useLayoutEffect, useRef } from 'react';

/** For a text area that grows with its text, as far as its style lets it. Most iPhones do not do so by themselves. */
export function useGrowingArea(): RefObject<HTMLTextAreaElement | null> {
  const area = useRef<HTMLTextAreaElement>(null);
  useLayoutEffect(() => {
    if (!area.current || CSS.supports('field-sizing', 'content')) return;
    const { style, offsetHeight } = area.current;
    // A page that gets shorter while this measures would scroll.
    style.marginBlockEnd = `${offsetHeight}px`;
    style.height = '0';
    style.height = `${area.current.scrollHeight}px`;
    style.marginBlockEnd = '';
  });
  return area;
}
