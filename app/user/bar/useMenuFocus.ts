import { type RefObject, useLayoutEffect } from 'react';

/**
 * Traps the focus in the navigation bar while its menu is open. Focuses the first row of the menu, and restores the
 * previous focus when the menu closes. Escape closes the menu.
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

/** Siblings of the element and of its ancestors, up to the `section` that contains the screen. */
function besides(element: HTMLElement): HTMLElement[] {
  const parent = element.parentElement;
  if (!parent || element.matches('section')) return [];
  const siblings = [...parent.children].filter((one) => one instanceof HTMLElement && one !== element);
  return [...(siblings as HTMLElement[]), ...besides(parent)];
}
