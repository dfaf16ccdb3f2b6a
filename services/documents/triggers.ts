// Runs what happens by itself after a write, and notes what has been done. What failed, or was left by an instance that
// ended, is taken over once it is due.

import { failedAs, type Path, ServiceError } from '#wire/documents.ts';
import { decodeMap } from '#wire/encoding.ts';
import { logFailure } from '../logFailure.ts';
import type { Services, Trigger } from '../Services.ts';
import { gathered } from './gathered.ts';
import { matcher } from './patterns.ts';
import type { StoredChange, WaitingRun } from './store.ts';
import { mostTries } from './tables.ts';

type Known = Trigger & { at: ReturnType<typeof matcher> };

/** In milliseconds; several times in the 20 seconds for which a run stays with whoever is at it. */
const pause = 5000;
/** So many that were left are loaded and run at once, or many could keep everybody from starting. */
const takenAtOnce = 500;

/** A run is never put off by as much as a minute. One that seems to be was noted before the clock was set back. */
const isDue = "due NOT BETWEEN now() AND now() + interval '1 minute'";

type Left = { id: string; trigger: string; path: Path; tries: number } & Omit<StoredChange, 'path'>;

export class Triggers {
  private readonly known = new Map<string, Known>();
  /** The latest run for each document: what follows on its changes follows in their order. */
  private readonly running = new Map<Path, Promise<void>>();
  /** The runs that this instance is at. */
  private readonly own = new Set<string>();
  private looking: Promise<void> | undefined;
  /** Those for which nothing has been taken over since the start. */
  private readonly fresh = new Set<string>();
  /** With a database of its own nobody else can be at what was there when this instance started, due or not. */
  private leftBefore = '0';
  private isEnding = false;
  /** After a crash those that were not noted run again, and they bear it. */
  private readonly noteDone = gathered((ids: string[]) =>
    this.services.sql.query('DELETE FROM waiting WHERE id = ANY($1::bigint[])', [ids]),
  );

  constructor(private readonly services: Services) {}

  async open(): Promise<void> {
    const { settings, sql } = this.services;
    const [newest] = await sql.query<{ id: string | null }>('SELECT max(id)::text AS id FROM waiting');
    if (!settings.databaseUrl) this.leftBefore = newest?.id ?? '0';
    const timer = setInterval(() => {
      // The database may be gone for a moment.
      this.keepOwn().catch(() => {});
      this.looking ??= this.lookForLeft()
        .catch(() => {})
        .finally(() => {
          this.looking = undefined;
        });
    }, pause);
    this.services.atEnd(async () => {
      clearInterval(timer);
      this.isEnding = true;
      await this.looking;
      await this.settled();
    });
  }

  add(trigger: Trigger): void {
    this.known.set(trigger.name, { ...trigger, at: matcher(trigger.path) });
    this.fresh.add(trigger.name);
  }

  private async keepOwn(): Promise<void> {
    if (this.own.size)
      await this.services.sql.query('UPDATE waiting SET due = DEFAULT WHERE id = ANY($1::bigint[])', [[...this.own]]);
  }

  private async lookForLeft(): Promise<void> {
    // After a start everything is tried once more, however often it has failed.
    const fresh = [...this.fresh];
    if (fresh.length) await this.takeOver(fresh, `(${isDue} OR id <= ${this.leftBefore})`);
    for (const name of fresh) this.fresh.delete(name);
    await this.takeOver([...this.known.keys()], `${isDue} AND tries < ${mostTries}`);
  }

  private async takeOver(triggers: string[], which: string): Promise<void> {
    let latest = '0';
    while (!this.isEnding) {
      const left = await this.services.sql.query<Left>(
        `WITH found AS (
           SELECT id FROM waiting WHERE ${which} AND id > $1::bigint AND trigger = ANY($2) AND id <> ALL($3::bigint[])
           ORDER BY id LIMIT ${takenAtOnce} FOR UPDATE SKIP LOCKED
         ), taken AS (
           UPDATE waiting SET due = DEFAULT, tries = tries + 1 WHERE id IN (SELECT id FROM found) RETURNING *
         )
         SELECT id::text, trigger, path, before, after, tries FROM taken ORDER BY taken.id`,
        [latest, triggers, [...this.own]],
      );
      const last = left.at(-1);
      if (!last) return;
      latest = last.id;
      await this.run(
        left.map(({ id, trigger, path, before, after, tries }) => ({
          id,
          trigger,
          change: { path, before: before ?? undefined, after: after ?? undefined },
          isLastTry: tries >= mostTries,
        })),
      );
    }
  }

  namesFor(path: Path): string[] {
    return [...this.known.values()].filter(({ at }) => at(path)).map(({ name }) => name);
  }

  /** Done when they have run. */
  async run(waiting: WaitingRun[]): Promise<void> {
    const runs = waiting.map((run) => {
      const { path } = run.change;
      this.own.add(run.id);
      const over = (this.running.get(path) ?? Promise.resolve()).then(() => this.runOne(run));
      this.running.set(path, over);
      void over.then(() => this.running.get(path) === over && this.running.delete(path));
      return over;
    });
    await Promise.all(runs);
  }

  private async runOne({ id, trigger: name, change, isLastTry }: WaitingRun): Promise<void> {
    const { path, before, after } = change;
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
      logFailure(`After a write: ${name} ${path}`, error);
      // What is missing or makes no sense after so many tries stays so. A fault can be mended until the next start.
      const isForEver = error instanceof ServiceError && !failedAs(error, 'failed', 'offline');
      if (isLastTry && isForEver) await this.noteDone(id).catch(() => {});
    }
    this.own.delete(id);
  }

  async settled(): Promise<void> {
    while (this.running.size) await Promise.all(this.running.values());
  }
}
