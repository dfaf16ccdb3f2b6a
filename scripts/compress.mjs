// Compresses the page and all new scripts and style sheets of the build, so that the services need not compress them
// for every visitor. Fails the build if the start script is too large.

import { readdir, readFile, writeFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';
import { root } from './packages.mjs';

/** Size limit for the start script, which every new visitor has to wait for. In bytes, compressed. */
const maxStartBytes = 110_000;

const compress = promisify(brotliCompress);
const page = `${root}dist/index.html`;
const folder = `${root}dist/assets`;
const stored = new Set(await readdir(folder));
const files = [...stored].filter((name) => /\.(js|css)$/.test(name) && !stored.has(`${name}.br`));

await writeFile(`${page}.br`, await compress(await readFile(page)));
await Promise.all(
  files.map(async (name) => {
    const compressed = await compress(await readFile(`${folder}/${name}`));
    const isTooLarge = /^start-.*\.js$/.test(name) && compressed.length > maxStartBytes;
    if (!isTooLarge) return writeFile(`${folder}/${name}.br`, compressed);
    console.error(`${name} is too large: ${compressed.length} bytes compressed, the limit is ${maxStartBytes}.`);
    console.error(
      'Check whether code that runs at startup imports a screen directly. Load that screen with `lazyScreen`.',
    );
    process.exitCode = 1;
  }),
);
