// Builds the app when its sources are newer than the last build.

import { spawnSync } from 'node:child_process';
import { existsSync, readdirSync, statSync } from 'node:fs';
import { root } from './packages.mjs';

const sources = ['app', 'wire', 'vite.config.ts', 'package-lock.json'];

function newest(path) {
  const found = statSync(path);
  if (!found.isDirectory()) return found.mtimeMs;
  return readdirSync(path).reduce((latest, name) => Math.max(latest, newest(`${path}/${name}`)), found.mtimeMs);
}

export function ensureBuild() {
  const page = `${root}dist/index.html`;
  if (existsSync(page) && sources.every((source) => newest(root + source) <= statSync(page).mtimeMs)) return;
  console.info('Building the app …');
  const build = spawnSync('npm', ['run', '--silent', 'build'], {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (build.status !== 0) process.exit(build.status ?? 1);
}
