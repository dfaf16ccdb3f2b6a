import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { expect } from '@playwright/test';
import { build, type Rollup } from 'vite';
import { test } from './test.ts';

declare const app: typeof import('#platform/files.ts');

test('an upload reports its progress, and fails after half a minute without any', async ({ page }) => {
  const entry = fileURLToPath(new URL('../app/platform/files.ts', import.meta.url));
  const [built] = (await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, lib: { entry, formats: ['iife'], name: 'app' } },
  })) as Rollup.RollupOutput[];
  const server = createServer((request, response) => {
    if (request.url?.endsWith('stalls')) return;
    request.resume().on('end', () => response.end(request.method === 'PUT' ? '{"address":"/kept"}' : ''));
  }).listen(0, '127.0.0.1');
  await once(server, 'listening');
  await page.clock.install();
  await page.goto(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
  await page.addScriptTag({ content: built?.output[0].code ?? '' });

  const upload = (path: string) =>
    page.evaluate(async (path) => {
      let lastProgress = 0;
      const reportProgress = (part: number) => {
        lastProgress = part;
      };
      const file = new Blob([new Uint8Array(20_000_000)]);
      const outcome = await app.uploadFile(path, file, reportProgress).catch(({ code }) => code);
      return { outcome, lastProgress };
    }, path);
  expect(await upload('arrives')).toEqual({ outcome: '/kept', lastProgress: 1 });

  const stalled = page.waitForRequest('**/*stalls');
  const failed = upload('stalls');
  await stalled;
  await page.clock.runFor(31_000);
  const { outcome, lastProgress } = await failed;
  expect([outcome, lastProgress < 1]).toEqual(['offline', true]);
  server.closeAllConnections();
  server.close();
});
