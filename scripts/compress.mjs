// Puts a compressed copy beside each program and style sheet of the build. The services send it, and need not compress
// the same file again for every visitor, less thoroughly.

import { readdir, readFile, writeFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';
import { root } from './packages.mjs';

const compress = promisify(brotliCompress);
const folder = `${root}dist/assets`;
const files = (await readdir(folder)).filter((name) => /\.(js|css)$/.test(name));

await Promise.all(
  files.map(async (name) => writeFile(`${folder}/${name}.br`, await compress(await readFile(`${folder}/${name}`)))),
);
