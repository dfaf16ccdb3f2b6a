import { type RefObject, useId, useLayoutEffect } from 'react';

/** Labels a dialog or sheet with its title, and makes the title focusable so that screen readers start there. */
export function useTitle(dialog: RefObject<HTMLElement | null>, titleText: string): void {
  const id = useId();

  // biome-ignore lint/correctness/useExhaustiveDependencies: run again when the title appears or changes
  useLayoutEffect(() => {
    const title = dialog.current?.querySelector<HTMLElement>('h1, h2');
    if (!title) return;
    title.id ||= id;
    title.tabIndex = -1;
    dialog.current?.setAttribute('aria-labelledby', title.id);
  }, [dialog, id, titleText]);
}
