// Serves the built app to browsers.

import { createHash } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { serveStatic } from '@hono/node-server/serve-static';
import type { Hono } from 'hono';
import { etag } from 'hono/etag';
import { secureHeaders } from 'hono/secure-headers';
import type { StartService } from './Services.ts';

const distFolder = fileURLToPath(new URL('../dist', import.meta.url));

/** Pictures and the configured street map may be hosted on other servers. */
const anySource = ["'self'", 'data:', 'blob:', 'http:', 'https:'];

const securityHeadersFor = (page: string) =>
  secureHeaders({
    contentSecurityPolicy: {
      defaultSrc: ["'self'"],
      scriptSrc: ["'self'", ...inlineScriptHashes(page)],
      // The map library creates its workers from blob URLs.
      workerSrc: ["'self'", 'blob:'],
      styleSrc: ["'self'", "'unsafe-inline'"],
      fontSrc: ["'self'", 'data:'],
      imgSrc: anySource,
      mediaSrc: anySource,
      connectSrc: anySource,
      frameSrc: anySource,
      frameAncestors: ["'self'"],
      objectSrc: ["'none'"],
      baseUri: ["'self'"],
      formAction: ["'self'"],
    },
    crossOriginOpenerPolicy: 'same-origin-allow-popups',
    referrerPolicy: 'strict-origin-when-cross-origin',
    strictTransportSecurity: false,
  });

/** Hashes of the page's inline scripts. Browsers refuse inline scripts whose hash is not in the security policy. */
const inlineScriptHashes = (page: string) =>
  [...page.matchAll(/<script>(.*?)<\/script>/gs)].map(
    ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
  );

export const startBuiltApp: StartService = async ({ http }) => {
  if (existsSync(distFolder)) serveBuiltApp(http, distFolder);
};

export function serveBuiltApp(http: Hono, root: string): void {
  http.get('/assets/*', async (context, next) => {
    await next();
    // The names of these files change with their content, so they can be cached forever.
    if (context.res.ok) context.header('Cache-Control', 'public, max-age=31536000, immutable');
  });
  const headers = securityHeadersFor(readFileSync(`${root}/index.html`, 'utf8'));
  http.get('*', headers, etag(), async (context, next) => {
    await next();
    if (!context.res.headers.has('Cache-Control')) context.header('Cache-Control', 'no-cache');
  });
  http.get('*', serveStatic({ root, precompressed: true }));
  // All other paths without a file extension are routes of the app, which handles them in the browser.
  const serveIndex = serveStatic({ root, path: 'index.html', precompressed: true });
  http.get('*', (context, next) =>
    /^\/services\/|\.[^/]*$/.test(context.req.path) ? next() : serveIndex(context, next),
  );
}
