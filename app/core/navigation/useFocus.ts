import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';

const typingField = 'input:not([type=checkbox], [type=radio]), textarea, [contenteditable]';

/** `useTitle` makes the titles of dialogs focusable. */
const titleOfDialog = '[role=dialog] :is(h1, h2)[tabindex]';

/**
 * Moves the focus into a layer when it becomes the top one: to the element that had it last, otherwise to the title or
 * the layer itself. Text fields do not get the focus back, because that would reopen the on-screen keyboard. The focus
 * ring is only visible if it was before.
 */
export function useFocus(layer: RefObject<HTMLElement | null>, isTop: boolean, title: string): void {
  const last = useRef<HTMLElement>(null);
  const hadRing = useRef(false);

  useLayoutEffect(() => {
    const element = layer.current;
    if (!isTop || !element) return;
    if (!element.contains(document.activeElement)) {
      const target = last.current?.isConnected ? last.current : element.querySelector<HTMLElement>(titleOfDialog);
      (target ?? element).focus({ preventScroll: true, focusVisible: hadRing.current });
    }
    const note = ({ target }: FocusEvent) => {
      last.current = target instanceof HTMLElement && !target.matches(typingField) ? target : null;
      hadRing.current = last.current?.matches(':focus-visible') ?? false;
    };
    element.addEventListener('focusin', note);
    return () => element.removeEventListener('focusin', note);
  }, [layer, isTop]);

  // The code of a screen may load after its layer has opened. Screen readers should still announce the heading.
  useEffect(() => {
    const element = layer.current;
    if (title && element && element === document.activeElement)
      element.querySelector('h1')?.focus({ preventScroll: true, focusVisible: false });
  }, [layer, title]);
}
