import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test as base } from '@playwright/test';
import { readSettings } from '#services/settings.ts';
import { startServices } from '#services/start.ts';

/**
 * Each worker serves the app for itself, on a fresh data folder that goes with it. After a failure the runner goes on in
 * another one, so a second try finds nothing that the first has used up. To save the time of filling the folder,
 * E2E_SEEDED names a filled one to copy.
 */
export const test = base.extend<object, { address: string }>({
  address: [
    // biome-ignore lint/correctness/noEmptyPattern: the runner reads from it what is needed.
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
