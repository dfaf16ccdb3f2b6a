// The pages that the services draw themselves: the console, short links, the payer's bank and others that the app sends
// people to. All share one style, the app's type and its pictures.

import { fileURLToPath } from 'node:url';
import { serveStatic } from '@hono/node-server/serve-static';
import { etag } from 'hono/etag';
import type { StartService } from '../Services.ts';

const lookAt = '/services/pages';
const theme = fileURLToPath(new URL('../../app/core/theme', import.meta.url));
const here = fileURLToPath(new URL('.', import.meta.url));

export const startDrawnPages: StartService = async ({ http }) => {
  const from = (root: string) => serveStatic({ root, rewriteRequestPath: (path) => path.slice(lookAt.length) });
  http.use(`${lookAt}/*`, etag());
  http.get(`${lookAt}/pages.css`, from(here));
  for (const folder of ['fonts', 'art']) http.get(`${lookAt}/${folder}/*`, from(theme));
};
