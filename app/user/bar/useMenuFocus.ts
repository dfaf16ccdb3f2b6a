import { type RefObject, useLayoutEffect } from 'react';

/**
 * Traps the focus in the navigation bar while its menu is open, and restores the previous focus when it closes. Escape
 * closes the menu.
 */
export function useMenuFocus(bar: RefObject<HTMLElement | null>, isOpen: boolean, close: () => void): void {
  useLayoutEffect(() => {
    const element = bar.current;
    if (!isOpen || !element) return;
    const previousFocus = document.activeElement as HTMLElement | null;
    const outside = elementsOutside(element).filter((one) => !one.inert);
    for (const one of outside) one.inert = true;
    const focusVisible = previousFocus?.matches(':focus-visible') ?? false;
    element.querySelector<HTMLElement>('li button')?.focus({ preventScroll: true, focusVisible });
    const closeOnEscape = ({ key }: KeyboardEvent) => key === 'Escape' && close();
    document.addEventListener('keydown', closeOnEscape);
    return () => {
      document.removeEventListener('keydown', closeOnEscape);
      for (const one of outside) one.inert = false;
      const hasFocusMoved = document.activeElement !== document.body && !element.contains(document.activeElement);
      if (!hasFocusMoved) previousFocus?.focus({ preventScroll: true, focusVisible });
    };
  }, [bar, isOpen, close]);
}

/** Returns everything on the screen that is outside the element. Each screen is a `section`. */
function elementsOutside(element: HTMLElement): HTMLElement[] {
  const parent = element.parentElement;
  if (!parent || element.matches('section')) return [];
  const siblings = [...parent.children].filter((one) => one instanceof HTMLElement && one !== element);
  return [...(siblings as HTMLElement[]), ...elementsOutside(parent)];
}
