// What a part of the console is: an entry of its menu, and pages that are drawn here and sent as plain HTML.

import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import type { Hono } from 'hono';
import type { ReactNode } from 'react';
import type { Text } from '../drawnPages/language.ts';
import type { Services } from '../Services.ts';

export type Section = {
  /** Its pages stand under "/console/{name}". */
  name: string;
  title: Text;
  icon: IconDefinition;
  /** A page answers `context.render(<Page />)`; a form is sent by POST and ends in `context.redirect(…)`. */
  pages(services: Services): Hono;
};

declare module 'hono' {
  interface ContextRenderer {
    // biome-ignore lint/style/useShorthandFunctionType: only an interface can add to one
    (content: ReactNode): Response | Promise<Response>;
  }
}
