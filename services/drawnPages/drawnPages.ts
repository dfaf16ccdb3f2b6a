// The pages that the services render themselves: the console, short links, the payer's bank and others that the app
// opens. They all share one stylesheet and the fonts and pictures of the app.

import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { serveStatic } from '@hono/node-server/serve-static';
import { cors } from 'hono/cors';
import { etag } from 'hono/etag';
import { brand } from '#wire/brand.ts';
import type { StartService } from '../Services.ts';

const lookAt = '/services/pages';
const theme = fileURLToPath(new URL('../../app/core/theme', import.meta.url));
export const colours = `:root { --blue: ${brand.blue}; --deep: ${brand.deep}; --green: ${brand.green}; }`;
const look = colours + readFileSync(new URL('./pages.css', import.meta.url), 'utf8');

export const startDrawnPages: StartService = async ({ http }) => {
  // Pages in a sandboxed frame of the app have no origin, so their fonts need CORS headers.
  http.use(`${lookAt}/fonts/*`, cors());
  http.use(`${lookAt}/*`, etag());
  http.get(`${lookAt}/pages.css`, (context) => context.body(look, 200, { 'Content-Type': 'text/css' }));
  const files = serveStatic({ root: theme, rewriteRequestPath: (path) => path.slice(lookAt.length) });
  for (const folder of ['fonts', 'art']) http.get(`${lookAt}/${folder}/*`, files);
};
