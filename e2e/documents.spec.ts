import { fileURLToPath } from 'node:url';
import { type BrowserContext, expect } from '@playwright/test';
import { build, type Rollup } from 'vite';
import { readSettings } from '#services/settings.ts';
import { type RunningServices, startServices } from '#services/start.ts';
import type * as Platform from './documents/platform.ts';
import { test } from './test.ts';

declare const platform: typeof Platform;

let services: RunningServices;
let code: string;

test.beforeAll(async () => {
  services = await startServices({ ...readSettings({ PORT: '0', SEEDS: 'off' }), dataDir: undefined });
  const entry = fileURLToPath(new URL('documents/platform.ts', import.meta.url));
  const built = await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, lib: { entry, formats: ['iife'], name: 'platform' } },
  });
  code = ((built as Rollup.RollupOutput[])[0] as Rollup.RollupOutput).output[0].code;
});

test.afterAll(() => services.close());

async function openPage(context: BrowserContext, uid: string) {
  await services.documents.write({ kind: 'merge', path: `users/${uid}`, data: { uid } });
  const page = await context.newPage();
  await page.goto(services.address);
  await page.evaluate(`${code}; globalThis.platform = platform`);
  await page.evaluate((token) => platform.identity.signIn(token), await services.identity.createCustomToken(uid));
  return page;
}

test('a change in one browser appears in another, and right after a reconnect if that one was offline', async ({
  browser,
}) => {
  const [one, two] = [await browser.newContext(), await browser.newContext()];
  const [writer, watcher] = [await openPage(one, 'sara'), await openPage(two, 'omar')];
  await watcher.evaluate(() => {
    platform.documents.watch('users/sara', (sara) => {
      document.title = String(sara?.full_name);
    });
  });
  const write = (name: string) =>
    writer.evaluate(
      (full_name) => platform.documents.write({ kind: 'merge', path: 'users/sara', data: { full_name } }),
      name,
    );
  await write('Sara');
  await expect(watcher).toHaveTitle('Sara');

  await two.setOffline(true);
  await write('Sara A.');
  await two.setOffline(false);
  await expect(watcher).toHaveTitle('Sara A.');
});
