// Runs what happens by itself after a write, and notes what has been done. What failed, or was left by an instance that
// ended, is taken over once it is due.

import type { Path } from '#wire/documents.ts';
import { decodeMap } from '#wire/encoding.ts';
import type { Services, Trigger } from '../Services.ts';
import { gathered } from './gathered.ts';
import { matcher } from './patterns.ts';
import type { StoredChange, WaitingRun } from './store.ts';

type Known = Trigger & { at: ReturnType<typeof matcher> };

/** In milliseconds; several times in the 20 seconds for which a run stays with whoever is at it. */
const pause = 5000;
/** What failed so often waits for the next start. */
const mostTries = 5;

export class Triggers {
  private readonly known = new Map<string, Known>();
  /** The latest run for each document: what follows on its changes follows in their order. */
  private readonly running = new Map<Path, Promise<void>>();
  /** The runs that this instance is at. */
  private readonly own = new Set<string>();
  private looking: Promise<void> | undefined;
  /** After a crash those that were not noted run again, and they bear it. */
  private readonly noteDone = gathered((ids: string[]) =>
    this.services.sql.query('DELETE FROM waiting WHERE id = ANY($1::bigint[])', [ids]),
  );

  constructor(private readonly services: Services) {}

  /** A database of its own has no other instance that could be at anything. */
  async open(): Promise<void> {
    if (!this.services.settings.databaseUrl) await this.services.sql.query('UPDATE waiting SET due = now()');
    const timer = setInterval(() => {
      this.looking ??= this.lookForLeft()
        // The database may be gone for a moment.
        .catch(() => {})
        .finally(() => {
          this.looking = undefined;
        });
    }, pause);
    this.services.atEnd(async () => {
      clearInterval(timer);
      await this.looking;
      await this.settled();
    });
  }

  /** Also runs what a crash cut off. */
  async add(trigger: Trigger): Promise<void> {
    this.known.set(trigger.name, { ...trigger, at: matcher(trigger.path) });
    await this.takeOver([trigger.name], Number.MAX_SAFE_INTEGER);
  }

  private async lookForLeft(): Promise<void> {
    if (this.own.size)
      await this.services.sql.query('UPDATE waiting SET due = DEFAULT WHERE id = ANY($1::bigint[])', [[...this.own]]);
    await this.takeOver([...this.known.keys()], mostTries);
  }

  private async takeOver(triggers: string[], most: number): Promise<void> {
    const left = await this.services.sql.query<
      { id: string; trigger: string; path: Path } & Omit<StoredChange, 'path'>
    >(
      `WITH taken AS (
         UPDATE waiting SET due = DEFAULT, tries = tries + 1
         WHERE due <= now() AND trigger = ANY($1) AND tries < $2::bigint AND id <> ALL($3::bigint[])
         RETURNING *
       )
       SELECT id::text, trigger, path, before, after FROM taken ORDER BY taken.id`,
      [triggers, most, [...this.own]],
    );
    this.run(
      left.map(({ id, trigger, path, before, after }) => ({
        id,
        trigger,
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
      this.own.add(run.id);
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
      await this.noteDone(id);
    } catch (error) {
      console.error('After a write:', name, path, error instanceof Error ? error.name : '');
    }
    this.own.delete(id);
  }

  async settled(): Promise<void> {
    while (this.running.size) await Promise.all(this.running.values());
  }
}
