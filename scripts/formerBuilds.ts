import { readdir, readFile, rm, writeFile } from 'node:fs/promises';
import type { Plugin } from 'vite';

/** How long the files of a build are kept after a newer one has replaced it, in milliseconds. */
const maxAgeMs = 7 * 24 * 60 * 60 * 1000;

/** `since` is the time when the build started, because files that changed after that may not be included. */
type Build = { since: number; files: string[] };

/**
 * Keeps the files of earlier builds for some days. Users may have an earlier version open when a new one is released,
 * and its next screens need these files.
 */
export function formerBuilds(): Plugin {
  const startedAt = Date.now();
  return {
    name: 'former-builds',
    async writeBundle({ dir }, bundle) {
      const list = `${dir}/builds.json`;
      const former: Build[] = JSON.parse(await readFile(list, 'utf8').catch(() => '[]'));
      // The newest build comes first. Each build was replaced when the one before it in the list started.
      const builds = [{ since: startedAt, files: Object.keys(bundle) }, ...former].filter(
        (_, index, all) => startedAt - (all[index - 1]?.since ?? startedAt) < maxAgeMs,
      );
      // Delete the compressed copy of the previous page.
      await rm(`${dir}/index.html.br`, { force: true });
      await writeFile(list, JSON.stringify(builds));

      const kept = new Set(builds.flatMap(({ files }) => files));
      const stored = (await readdir(`${dir}/assets`)).map((name) => `assets/${name}`);
      const old = stored.filter((file) => !kept.has(file.replace(/\.br$/, '')));
      await Promise.all(old.map((file) => rm(`${dir}/${file}`)));
    },
  };
}
