import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';
import { afterAll, expect, test } from 'vitest';
import { serveBuiltApp } from './builtApp.ts';
import { openHttp } from './http.ts';
import { readSettings } from './settings.ts';

const folder = await mkdtemp(join(tmpdir(), 'vorlen-pages-'));
await mkdir(join(folder, 'assets'));
await writeFile(join(folder, 'index.html'), 'the app');
await writeFile(join(folder, 'manifest.webmanifest'), '{}');
const map = 'the map'.repeat(1000);
await writeFile(join(folder, 'assets/map-x1.js'), map);
await writeFile(join(folder, 'assets/map-x1.js.br'), brotliCompressSync(map));
const server = await openHttp(readSettings({ PORT: '0' }));
serveBuiltApp(server.http, folder);
server.markReady();
afterAll(async () => {
  await server.close();
  await rm(folder, { recursive: true });
});

test.each([
  ['/', 200, 'no-cache', 'the app'],
  ['/order_details_screen?id=1', 200, 'no-cache', 'the app'],
  ['/a/b', 200, 'no-cache', 'the app'],
  ['/manifest.webmanifest', 200, 'no-cache', '{}'],
  ['/assets/map-x1.js', 200, 'public, max-age=31536000, immutable', 'the map'],
  ['/assets/map-x0.js', 404, 'no-cache', '{"code":"missing"'],
  ['/picture.png', 404, 'no-cache', '{"code":"missing"'],
  ['/services/nothing', 404, 'no-cache', '{"code":"missing"'],
])('GET %s returns status %i', async (path, status, caching, text) => {
  const answer = await fetch(server.address + path);
  expect([answer.status, answer.headers.get('cache-control')]).toEqual([status, caching]);
  expect(await answer.text()).toContain(text);
  expect(answer.headers.get('content-security-policy')).toContain("script-src 'self';");
});

test('compresses large files and does not send unchanged ones again', async () => {
  for (const encoding of ['br', 'gzip']) {
    const large = await fetch(`${server.address}/assets/map-x1.js`, { headers: { 'Accept-Encoding': encoding } });
    expect([large.headers.get('content-encoding'), await large.text()]).toEqual([encoding, map]);
  }
  const { headers } = await fetch(`${server.address}/`);
  const again = await fetch(`${server.address}/`, { headers: { 'If-None-Match': headers.get('etag') ?? '' } });
  expect(again.status).toBe(304);
});
