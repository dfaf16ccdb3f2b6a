// Measures how long the second start takes until the app is served, compared with a bare Node.js process, and how much
// code the first screens load.

import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { measureFirstScreenCode } from '../../e2e/firstScreen.ts';
import { openAsReturningUser } from '../../e2e/openAsReturningUser.ts';
import { findChromium } from '../chromium.mjs';

const folder = mkdtempSync(join(tmpdir(), 'vorlen-bench-'));

/** Resolves once the app is served, with its address and a function that stops it. */
async function start() {
  const env = { ...process.env, PORT: '0', DATA_DIR: folder };
  const running = spawn(process.execPath, ['scripts/start.mjs'], { env, stdio: ['ignore', 'pipe', 'inherit'] });
  let printed = '';
  for await (const piece of running.stdout) {
    printed += piece;
    const [address] = /http:\S+\/$/m.exec(printed) ?? [];
    if (!address) continue;
    await fetch(address);
    return { address, end: () => running.kill('SIGTERM') && once(running, 'exit') };
  }
  throw new Error(`The services did not start: ${printed}`);
}

const since = (begin: number) => `${Math.round(performance.now() - begin)} ms`;

/** Returns all scripts that a guest's phone has loaded once the screen is displayed. */
async function scriptsOf(path: string) {
  const page = await browser.newPage({ locale: 'ar-SA', serviceWorkers: 'block' });
  await openAsReturningUser(page);
  await page.goto(new URL(path, address).href);
  await page.getByRole('button', { name: 'تخطي' }).click();
  await page.waitForLoadState('networkidle');
  const scripts = await page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ name }) => name.endsWith('.js'))
      .map(({ name, encodedBodySize }) => ({ name, size: encodedBodySize })),
  );
  await page.close();
  return scripts;
}

await (await start()).end();
const bare = performance.now();
spawnSync(process.execPath, ['--eval', '']);
const node = since(bare);
const begin = performance.now();
const { address, end } = await start();
console.info(`A start with existing data takes ${since(begin)} (Node.js alone ${node}, limit 3000 ms)`);

const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
const kilobytes = Math.round((await measureFirstScreenCode(page, address)) / 1000);
console.info(`The first screen loads ${kilobytes} KB of compressed JavaScript (limit 200 KB)`);

const home = await scriptsOf('/');
const own = (await scriptsOf('/campaign_details_screen?id=listing709')).filter(
  ({ name }) => !home.some((one) => one.name === name),
);
const more = Math.round(own.reduce((bytes, { size }) => bytes + size, 0) / 1000);
console.info(`The campaign page adds ${more} KB to the home screen (limit 50 KB)`);

await browser.close();
await end();
rmSync(folder, { recursive: true });
