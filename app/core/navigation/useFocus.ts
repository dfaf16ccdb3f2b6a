import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';

const typingField = 'input:not([type=checkbox], [type=radio]), textarea, [contenteditable]';

/** See `useTitle`. */
const titleOfDialog = '[role=dialog] :is(h1, h2)[tabindex]';

/**
 * Takes the focus to a layer that comes on top: to where it was last, or else to its title or the layer itself. A field is not
 * focused again, since that would bring the keyboard back. The ring of the focus shows again only where it did before.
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

  // The code of a screen may come after the screen. Its heading is read out all the same.
  useEffect(() => {
    const element = layer.current;
    if (title && element && element === document.activeElement)
      element.querySelector('h1')?.focus({ preventScroll: true, focusVisible: false });
  }, [layer, title]);
}
