import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** What the tests of one run leave in the temporary folder goes with it: their runner ends them before they can tidy up. */
export default function giveOwnTemporaryFolder(): void {
  const folder = mkdtempSync(join(tmpdir(), 'vorlen-tests-'));
  // On Windows it goes by the other name.
  process.env.TMPDIR = process.env.TEMP = folder;
  process.on('exit', () => rmSync(folder, { recursive: true, force: true }));
}
