import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { isInstalled } from './packages.mjs';

type Packages = Record<string, { version: string; optional?: boolean; os?: string[]; cpu?: string[] }>;

const version = '1.0.0';
const map = { 'node_modules/map': { version } };
const binary = (os: string) => ({ 'node_modules/binary': { version, optional: true, os: [os], cpu: [process.arch] } });

test.each<[string, { wanted: Packages; noted?: Packages; onDisk?: string[]; fits: boolean }]>([
  ['all of them', { wanted: map, noted: map, onDisk: ['map'], fits: true }],
  [
    'an older version',
    { wanted: map, noted: { 'node_modules/map': { version: '0.9.0' } }, onDisk: ['map'], fits: false },
  ],
  ['a deleted package', { wanted: map, noted: map, fits: false }],
  ['an interrupted installation', { wanted: map, onDisk: ['map'], fits: false }],
  ['a missing program for this system', { wanted: binary(process.platform), noted: {}, fits: false }],
  ['a missing program for another system', { wanted: binary('another'), noted: {}, fits: true }],
])('detects whether all packages are installed: %s', (_, { wanted, noted, onDisk = [], fits }) => {
  const folder = mkdtempSync(join(tmpdir(), 'vorlen-packages-'));
  const write = (file: string, packages: Packages) => writeFileSync(join(folder, file), JSON.stringify({ packages }));
  mkdirSync(join(folder, 'node_modules'));
  for (const name of onDisk) mkdirSync(join(folder, 'node_modules', name));
  write('package-lock.json', wanted);
  if (noted) write('node_modules/.package-lock.json', noted);
  const found = isInstalled(folder);
  rmSync(folder, { recursive: true });
  expect(found).toBe(fits);
});
