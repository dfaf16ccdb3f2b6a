// A section of the console: an entry in its menu and server-rendered pages in plain HTML.

import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import type { Hono } from 'hono';
import type { ReactNode } from 'react';
import type { Services } from '../Services.ts';
import type { Text } from '../serverPages/language.ts';

export type Section = {
  /** The section's pages are under "/console/{name}". */
  name: string;
  title: Text;
  icon: IconDefinition;
  /**
   * Creates the routes of the section. GET routes return a page with `context.render(<Page />)`. POST routes handle a
   * submitted form and usually return `context.redirect(…)`.
   */
  createPages(services: Services): Hono;
};

declare module 'hono' {
  interface ContextRenderer {
    // biome-ignore lint/style/useShorthandFunctionType: declaration merging needs an interface
    (content: ReactNode): Response | Promise<Response>;
  }
}
