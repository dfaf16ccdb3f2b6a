// `npm start` installs the packages and builds the app if necessary, and then serves the app and its services from this
// process. `npm run dev` serves the app from its sources instead.

import ensureBuild from './build.mjs';
import { ensurePackages, root } from './packages.mjs';

process.chdir(root);
ensurePackages();
const development = process.argv.includes('--dev');
if (!development) ensureBuild();

const { register } = await import('tsx/esm/api');
register();
await import('../services/main.ts');

if (development) {
  const { createServer } = await import('vite');
  const pages = await createServer({ configFile: `${root}vite.config.ts`, server: { host: process.env.HOST } });
  await pages.listen();
  pages.printUrls();
}
