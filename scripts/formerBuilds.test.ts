import { mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';
import { expect, onTestFinished, test, vi } from 'vitest';
import { isBuilt } from './build.mjs';
import { formerBuilds } from './formerBuilds.ts';

const day = 24 * 60 * 60 * 1000;

test('the files of a build are kept for some days after the next build, and then deleted', async () => {
  const root = await mkdtemp(join(tmpdir(), 'vorlen-builds-'));
  vi.useFakeTimers({ toFake: ['Date'], now: 0 });
  onTestFinished(async () => {
    vi.useRealTimers();
    await rm(root, { recursive: true });
  });
  await writeFile(join(root, 'index.html'), '<script type="module" src="/start.js"></script>');

  async function buildOn(date: number, version: string) {
    vi.setSystemTime(date * day);
    await writeFile(join(root, 'start.js'), `document.title = '${version}'`);
    await build({
      root,
      configFile: false,
      logLevel: 'error',
      plugins: [formerBuilds()],
      build: { emptyOutDir: false, rolldownOptions: { output: { entryFileNames: `assets/${version}.js` } } },
    });
    await writeFile(join(root, `dist/assets/${version}.js.br`), '');
    const files = await readdir(join(root, 'dist/assets'));
    return files.filter((file) => file.endsWith('.js')).map((file) => file.replace('.js', ''));
  }

  expect(await buildOn(0, 'first')).toEqual(['first']);
  // The first build was the newest one until now, so users may still have it open.
  expect(await buildOn(30, 'second')).toEqual(['first', 'second']);
  expect(await buildOn(33, 'third')).toEqual(['first', 'second', 'third']);
  expect(await buildOn(38, 'first')).toEqual(['first', 'second', 'third']);
  expect(await buildOn(46, 'last')).toEqual(['first', 'last']);
  expect((await readdir(join(root, 'dist/assets'))).sort()).toEqual([
    'first.js',
    'first.js.br',
    'last.js',
    'last.js.br',
  ]);
});

test('a file that changes during a build makes the next build necessary', async () => {
  const root = await mkdtemp(join(tmpdir(), 'vorlen-builds-'));
  onTestFinished(() => rm(root, { recursive: true }));
  for (const folder of ['app', 'wire']) await mkdir(join(root, folder));
  for (const file of ['vite.config.ts', 'package-lock.json']) await writeFile(join(root, file), '');
  await writeFile(join(root, 'index.html'), '<script type="module" src="/app/start.js"></script>');
  const edit = () => writeFile(join(root, 'app/start.js'), 'document.title = "Vorlen"');
  await edit();

  async function buildWhile(buildEnd: () => Promise<void>) {
    const plugins = [formerBuilds(), { name: 'meanwhile', buildEnd }];
    await build({ root, configFile: false, logLevel: 'error', plugins });
    return isBuilt(root);
  }

  expect(isBuilt(root)).toBe(false);
  expect(await buildWhile(edit)).toBe(false);
  expect(await buildWhile(async () => {})).toBe(true);
});
