import { type ComponentProps, useContext, useLayoutEffect, useRef } from 'react';
import { EntryContext } from './EntryContext.ts';

/** The title of a screen. It also names the screen to screen readers, and the page in the browser. */
export function Heading(props: ComponentProps<'h1'>) {
  const entry = useContext(EntryContext);
  const heading = useRef<HTMLHeadingElement>(null);

  // Its text is only known once it is drawn.
  useLayoutEffect(() => {
    entry?.setTitle(heading.current?.textContent ?? '');
  });

  return <h1 ref={heading} tabIndex={-1} {...props} />;
}
