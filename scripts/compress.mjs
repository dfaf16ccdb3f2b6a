// Puts a compressed copy beside each program and style sheet of the build. The services send it, and need not compress
// the same file again for every visitor, less thoroughly. A first file that has grown too large fails the build.

import { readdir, readFile, writeFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';
import { root } from './packages.mjs';

/** What everybody waits for at the first visit, in bytes. */
const mostOfStart = 110_000;

const compress = promisify(brotliCompress);
const folder = `${root}dist/assets`;
const files = (await readdir(folder)).filter((name) => /\.(js|css)$/.test(name));

await Promise.all(
  files.map(async (name) => {
    const compressed = await compress(await readFile(`${folder}/${name}`));
    await writeFile(`${folder}/${name}.br`, compressed);
    if (!/^start-.*\.js$/.test(name) || compressed.length <= mostOfStart) return;
    console.error(`${name} has ${compressed.length} bytes, and may have ${mostOfStart}.`);
    console.error('Something at the start imports a screen that `lazyScreen` should load.');
    process.exitCode = 1;
  }),
);
