import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** Deletes the temporary files of a test run at its end, because the runner stops tests before they clean up. */
export default function giveOwnTemporaryFolder(): void {
  const folder = mkdtempSync(join(tmpdir(), 'vorlen-tests-'));
  // Windows uses TEMP instead of TMPDIR.
  process.env.TMPDIR = process.env.TEMP = folder;
  process.on('exit', () => rmSync(folder, { recursive: true, force: true }));
}
