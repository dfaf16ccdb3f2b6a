// Serves the stylesheet, fonts and pictures of the pages that the services render themselves, such as the console.

import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { serveStatic } from '@hono/node-server/serve-static';
import { cors } from 'hono/cors';
import { etag } from 'hono/etag';
import { brand } from '#wire/brand.ts';
import type { StartService } from '../Services.ts';

const basePath = '/services/pages';
const themeFolder = fileURLToPath(new URL('../../app/core/theme', import.meta.url));
export const colourVariables = `:root { --blue: ${brand.blue}; --deep: ${brand.deep}; --green: ${brand.green}; }`;
const stylesheet = colourVariables + readFileSync(new URL('./pages.css', import.meta.url), 'utf8');

export const startServerPages: StartService = async ({ http }) => {
  // Pages in a sandboxed frame of the app have no origin, so their fonts need CORS headers.
  http.use(`${basePath}/fonts/*`, cors());
  http.use(`${basePath}/*`, etag());
  http.get(`${basePath}/pages.css`, (context) => context.body(stylesheet, 200, { 'Content-Type': 'text/css' }));
  const files = serveStatic({ root: themeFolder, rewriteRequestPath: (path) => path.slice(basePath.length) });
  for (const folder of ['fonts', 'art']) http.get(`${basePath}/${folder}/*`, files);
};
