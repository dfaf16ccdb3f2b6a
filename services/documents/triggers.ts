// Runs what happens by itself after a write, in this instance, and notes what has been done.

import type { Path } from '#wire/documents.ts';
import { decodeMap } from '#wire/encoding.ts';
import type { Services, Trigger } from '../Services.ts';
import { gathered } from './gathered.ts';
import { matcher } from './patterns.ts';
import type { StoredChange, WaitingRun } from './store.ts';

type Known = Trigger & { at: ReturnType<typeof matcher> };

export class Triggers {
  private readonly known = new Map<string, Known>();
  /** The latest run for each document: what follows on its changes follows in their order. */
  private readonly running = new Map<Path, Promise<void>>();
  /** After a crash those that were not noted run again, and they bear it. */
  private readonly noteDone = gathered((ids: string[]) =>
    this.services.sql.query('DELETE FROM waiting WHERE id = ANY($1::bigint[])', [ids]),
  );

  constructor(private readonly services: Services) {}

  /** Also runs what a crash cut off. */
  async add(trigger: Trigger): Promise<void> {
    const left = await this.services.sql.query<{ id: string; path: Path } & Omit<StoredChange, 'path'>>(
      'SELECT id::text, path, before, after FROM waiting WHERE trigger = $1 ORDER BY waiting.id',
      [trigger.name],
    );
    this.known.set(trigger.name, { ...trigger, at: matcher(trigger.path) });
    this.run(
      left.map(({ id, path, before, after }) => ({
        id,
        trigger: trigger.name,
        change: { path, before: before ?? undefined, after: after ?? undefined },
      })),
    );
  }

  namesFor(path: Path): string[] {
    return [...this.known.values()].filter(({ at }) => at(path)).map(({ name }) => name);
  }

  run(waiting: WaitingRun[]): void {
    for (const run of waiting) {
      const { path } = run.change;
      const over = (this.running.get(path) ?? Promise.resolve()).then(() => this.runOne(run));
      this.running.set(path, over);
      void over.then(() => this.running.get(path) === over && this.running.delete(path));
    }
  }

  private async runOne({ id, trigger: name, change: { path, before, after } }: WaitingRun): Promise<void> {
    const trigger = this.known.get(name);
    const at = trigger?.at(path);
    try {
      if (trigger && at)
        await trigger.run(this.services, {
          path,
          at,
          before: before && decodeMap(before),
          after: after && decodeMap(after),
        });
    } catch (error) {
      console.error('After a write:', name, path, error instanceof Error ? error.name : '');
    }
    await this.noteDone(id).catch(() => {});
  }

  async settled(): Promise<void> {
    while (this.running.size) await Promise.all(this.running.values());
  }
}
