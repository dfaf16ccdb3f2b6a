// `npm run bench` runs all benchmarks and prints each result next to a baseline measured in the same run. `npm run
// bench documents` runs only one of them.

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
