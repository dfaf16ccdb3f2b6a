import { type RefObject, useLayoutEffect } from 'react';

/**
 * While the menu of a bar is open, the keyboard and screen readers stay in the bar: they begin at its first row, and come
 * back to where they were. Escape closes it.
 */
export function useMenuFocus(bar: RefObject<HTMLElement | null>, isOpen: boolean, close: () => void): void {
  useLayoutEffect(() => {
    const element = bar.current;
    if (!isOpen || !element) return;
    const former = document.activeElement as HTMLElement | null;
    const behind = besides(element).filter((one) => !one.inert);
    for (const one of behind) one.inert = true;
    const focusVisible = former?.matches(':focus-visible') ?? false;
    element.querySelector<HTMLElement>('li button')?.focus({ preventScroll: true, focusVisible });
    const closeByKey = ({ key }: KeyboardEvent) => key === 'Escape' && close();
    document.addEventListener('keydown', closeByKey);
    return () => {
      document.removeEventListener('keydown', closeByKey);
      for (const one of behind) one.inert = false;
      const isElsewhere = document.activeElement !== document.body && !element.contains(document.activeElement);
      if (!isElsewhere) former?.focus({ preventScroll: true, focusVisible });
    };
  }, [bar, isOpen, close]);
}

/** All of the screen that the element is no part of. */
function besides(element: HTMLElement): HTMLElement[] {
  const parent = element.parentElement;
  if (!parent || element.matches('section')) return [];
  const siblings = [...parent.children].filter((one) => one instanceof HTMLElement && one !== element);
  return [...(siblings as HTMLElement[]), ...besides(parent)];
}
