import { type RefObject, useId, useLayoutEffect } from 'react';

/**
 * A dialog or a sheet is called what its title says. The title can take the focus, for screen readers to begin there. One
 * that comes later tells so by `Heading`.
 */
export function useTitle(dialog: RefObject<HTMLElement | null>, heading: string): void {
  const id = useId();

  // biome-ignore lint/correctness/useExhaustiveDependencies: a heading has come
  useLayoutEffect(() => {
    const title = dialog.current?.querySelector<HTMLElement>('h1, h2');
    if (!title) return;
    title.id ||= id;
    title.tabIndex = -1;
    dialog.current?.setAttribute('aria-labelledby', title.id);
  }, [dialog, id, heading]);
}
