import { type ComponentProps, useContext, useLayoutEffect, useRef } from 'react';
import { EntryContext } from './EntryContext.ts';

/** The title of a screen. Also used as its label for screen readers and as the title of the browser tab. */
export function Heading(props: ComponentProps<'h1'>) {
  const entry = useContext(EntryContext);
  const heading = useRef<HTMLHeadingElement>(null);

  // The text is only known after rendering.
  useLayoutEffect(() => {
    entry?.setTitle(heading.current?.textContent ?? '');
  });

  return <h1 ref={heading} tabIndex={-1} {...props} />;
}
