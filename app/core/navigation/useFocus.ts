import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';

const textFieldSelector = 'input:not([type=checkbox], [type=radio]), textarea, [contenteditable]';

/** The title of a dialog. `useTitle` makes it focusable. */
const dialogTitleSelector = '[role=dialog] :is(h1, h2)[tabindex]';

/**
 * Moves the focus into a layer (a screen, dialog or sheet) when it becomes the top one: to the element that was focused
 * there last, otherwise to the title or the layer itself. The focus ring is only shown if it was visible before.
 */
export function useFocus(layer: RefObject<HTMLElement | null>, isTop: boolean, title: string): void {
  const lastFocused = useRef<HTMLElement>(null);
  const hadFocusRing = useRef(false);

  useLayoutEffect(() => {
    const element = layer.current;
    if (!isTop || !element) return;
    if (!element.contains(document.activeElement)) {
      const target = lastFocused.current?.isConnected
        ? lastFocused.current
        : element.querySelector<HTMLElement>(dialogTitleSelector);
      (target ?? element).focus({ preventScroll: true, focusVisible: hadFocusRing.current });
    }
    // Do not remember text fields: focusing them again would reopen the on-screen keyboard.
    const rememberFocus = ({ target }: FocusEvent) => {
      lastFocused.current = target instanceof HTMLElement && !target.matches(textFieldSelector) ? target : null;
      hadFocusRing.current = lastFocused.current?.matches(':focus-visible') ?? false;
    };
    element.addEventListener('focusin', rememberFocus);
    return () => element.removeEventListener('focusin', rememberFocus);
  }, [layer, isTop]);

  // Move the focus from the layer to the screen's heading, so that screen readers announce the heading. It only appears
  // when the code of the screen has loaded.
  useEffect(() => {
    const element = layer.current;
    if (title && element && element === document.activeElement)
      element.querySelector('h1')?.focus({ preventScroll: true, focusVisible: false });
  }, [layer, title]);
}
