import { readdir, readFile, rm, writeFile } from 'node:fs/promises';
import type { Plugin } from 'vite';

/** How long somebody may go on in a build after a newer one has taken its place, in milliseconds. */
const patience = 7 * 24 * 60 * 60 * 1000;

/** It counts from its beginning: what was changed meanwhile may not be in it. */
type Build = { since: number; files: string[] };

/**
 * Somebody fills in a form while a new version is served. What its next page needs is among the files of the version that
 * they have open, so those stay for some days.
 */
export function formerBuilds(): Plugin {
  const begun = Date.now();
  return {
    name: 'former-builds',
    async writeBundle({ dir }, bundle) {
      const list = `${dir}/builds.json`;
      const former: Build[] = JSON.parse(await readFile(list, 'utf8').catch(() => '[]'));
      // The newest comes first, and each ended when the one before it in the list began.
      const builds = [{ since: begun, files: Object.keys(bundle) }, ...former].filter(
        (_, place, all) => begun - (all[place - 1]?.since ?? begun) < patience,
      );
      // Of the former page.
      await rm(`${dir}/index.html.br`, { force: true });
      await writeFile(list, JSON.stringify(builds));

      const kept = new Set(builds.flatMap(({ files }) => files));
      const stored = (await readdir(`${dir}/assets`)).map((name) => `assets/${name}`);
      const old = stored.filter((file) => !kept.has(file.replace(/\.br$/, '')));
      await Promise.all(old.map((file) => rm(`${dir}/${file}`)));
    },
  };
}
