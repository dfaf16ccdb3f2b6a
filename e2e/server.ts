// The app and its services as `npm start` runs them, on a fresh data folder that is removed at the end. To save the
// time of filling it, E2E_SEEDED names a filled one to copy.

import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const folder = mkdtempSync(join(tmpdir(), 'vorlen-'));
process.on('exit', () => rmSync(folder, { recursive: true, force: true }));
if (process.env.E2E_SEEDED) cpSync(process.env.E2E_SEEDED, folder, { recursive: true });
process.env.DATA_DIR = folder;

await import('#services/main.ts');
