// `npm run bench`: measures what must be fast and prints each figure beside its floor from the same run.
// `npm run bench documents` measures only that.

import { readdirSync } from 'node:fs';
import { ensurePackages, root, run } from './packages.mjs';

process.chdir(root);
ensurePackages();

const asked = process.argv.slice(2);
const all = readdirSync('scripts/bench').map((file) => file.replace(/\.ts$/, ''));

for (const name of asked.length ? asked : all) {
  console.info(`\n== ${name}`);
  run(process.execPath, '--import', 'tsx', `scripts/bench/${name}.ts`);
}
