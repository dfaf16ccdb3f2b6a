// Finds a browser for the tests: the one given by CHROMIUM or one on PATH. If there is none, installs one.

import { spawnSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from '@playwright/test';
import { root } from './packages.mjs';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function canRun(file) {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const folders = (process.env.PATH ?? '').split(delimiter);
  return [...folders.flatMap((folder) => names.map((name) => join(folder, name))), chromium.executablePath()].find(
    canRun,
  );
}

export function ensureChromium() {
  const found = findChromium();
  if (found) return found;
  console.info('Installing Chromium for the tests …');
  const run = (command, ...words) => spawnSync(command, words, { cwd: root, stdio: 'inherit' }).status === 0;
  const canUseSystem = process.getuid?.() === 0 && canRun('/usr/bin/apt-get');
  if (!(canUseSystem && run('apt-get', 'update', '-qq') && run('apt-get', 'install', '-yqq', 'chromium'))) {
    // A minimal system also lacks the libraries that the browser needs.
    const libraries = canUseSystem ? ['--with-deps'] : [];
    run(process.execPath, 'node_modules/@playwright/test/cli.js', 'install', 'chromium', ...libraries);
  }
  const installed = findChromium();
  if (installed) return installed;
  console.error(
    'Chromium was not found and could not be installed. Set CHROMIUM to the path of a Chromium or Chrome executable.',
  );
  process.exit(1);
}
