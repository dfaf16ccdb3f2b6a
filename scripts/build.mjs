// Builds the app if its sources are newer than the last build. Runs before the app is served and before the browser
// tests.

import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { root, run } from './packages.mjs';

const sources = ['app', 'wire', 'vite.config.ts', 'package-lock.json'];

function newest(path) {
  const found = statSync(path);
  if (!found.isDirectory()) return found.mtimeMs;
  return readdirSync(path).reduce((latest, name) => Math.max(latest, newest(`${path}/${name}`)), found.mtimeMs);
}

export function isBuilt(folder) {
  const list = join(folder, 'dist/builds.json');
  if (!existsSync(list)) return false;
  const [last] = JSON.parse(readFileSync(list, 'utf8'));
  return sources.every((source) => newest(join(folder, source)) <= last.since);
}

export default function ensureBuild() {
  if (isBuilt(root)) return;
  console.info('Building the app …');
  run('npm', 'run', '--silent', 'build');
}
