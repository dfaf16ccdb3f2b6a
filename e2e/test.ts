import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test as base } from '@playwright/test';
import { readSettings } from '#services/settings.ts';
import { startServices } from '#services/start.ts';

/**
 * Each worker serves the app itself, with a new data folder that is deleted afterwards. After a failure Playwright
 * continues in a new worker, so a retry does not depend on data that the first attempt has changed. E2E_SEEDED can name
 * a filled data folder to copy, which saves the time of filling it.
 */
export const test = base.extend<object, { address: string }>({
  address: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright requires a destructuring pattern here.
    async ({}, use) => {
      const folder = mkdtempSync(join(tmpdir(), 'vorlen-'));
      process.on('exit', () => rmSync(folder, { recursive: true }));
      if (process.env.E2E_SEEDED) cpSync(process.env.E2E_SEEDED, folder, { recursive: true });
      const services = await startServices(readSettings({ PORT: '0', DATA_DIR: folder }));
      await use(services.address);
      await services.close();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ address }, use) => use(address),
});
