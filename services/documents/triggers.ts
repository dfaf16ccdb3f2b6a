// Runs triggers after writes, and deletes each run from the `waiting` table once it has succeeded. Runs that failed, or
// that a stopped instance left behind, are retried once they are due.

import { failedAs, type Path, ServiceError } from '#wire/documents.ts';
import { decodeMap } from '#wire/encoding.ts';
import { logFailure } from '../logFailure.ts';
import type { Services, Trigger } from '../Services.ts';
import { gathered } from './gathered.ts';
import { matcher } from './patterns.ts';
import type { StoredChange, WaitingRun } from './store.ts';
import { mostTries } from './tables.ts';

type Known = Trigger & { at: ReturnType<typeof matcher> };

/**
 * Interval in milliseconds for extending reservations and looking for runs to retry. An instance reserves its runs for
 * 20 seconds at a time, so it extends them several times before they expire.
 */
const pause = 5000;
/** Maximum number of leftover runs to load and start at once, so that a large backlog does not block the services. */
const takenAtOnce = 500;

/**
 * Runs are never postponed by a minute or more. If `due` is further ahead than that, the run was stored before the
 * clock was set back, so it counts as due.
 */
const isDue = "due NOT BETWEEN now() AND now() + interval '1 minute'";

type Left = { id: string; trigger: string; path: Path; tries: number } & Omit<StoredChange, 'path'>;

export class Triggers {
  private readonly known = new Map<string, Known>();
  /**
   * The latest run for each document. Later runs for the same document wait for it, so that triggers see changes in
   * order.
   */
  private readonly running = new Map<Path, Promise<void>>();
  /** Ids of the runs that this instance is working on. */
  private readonly own = new Set<string>();
  private looking: Promise<void> | undefined;
  /** Names of the triggers whose leftover runs have not been retried since the start. */
  private readonly fresh = new Set<string>();
  /**
   * Highest run id at the start. With an embedded database no other instance can be working on runs up to this id, so
   * they are retried without waiting until they are due. Stays '0' on a shared server.
   */
  private leftBefore = '0';
  private isEnding = false;
  /**
   * Deletes finished runs in batches. After a crash, runs that were not deleted yet run again, so triggers must be
   * idempotent.
   */
  private readonly noteDone = gathered((ids: string[]) =>
    this.services.sql.query('DELETE FROM waiting WHERE id = ANY($1::bigint[])', [ids]),
  );

  constructor(private readonly services: Services) {}

  async open(): Promise<void> {
    const { settings, sql } = this.services;
    const [newest] = await sql.query<{ id: string | null }>('SELECT max(id)::text AS id FROM waiting');
    if (!settings.databaseUrl) this.leftBefore = newest?.id ?? '0';
    const timer = setInterval(() => {
      // The database may be unreachable for a moment. The next interval tries again.
      this.keepOwn().catch(() => {});
      this.looking ??= this.lookForLeft()
        .catch(() => {})
        .finally(() => {
          this.looking = undefined;
        });
    }, pause);
    this.services.onShutdown(async () => {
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
    // After a start, retry every leftover run once, no matter how often it has failed.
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

  /** Resolves when all of these runs have succeeded or failed. */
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
          params: at,
          before: before && decodeMap(before),
          after: after && decodeMap(after),
        });
      await this.noteDone(id);
    } catch (error) {
      logFailure(`Trigger ${name} failed for ${path}:`, error);
      // After the last attempt, drop runs with an error that a retry cannot fix, such as a missing document. Keep all
      // others: the fault may be fixed before the next start.
      const isForEver = error instanceof ServiceError && !failedAs(error, 'failed', 'offline');
      if (isLastTry && isForEver) await this.noteDone(id).catch(() => {});
    }
    this.own.delete(id);
  }

  async settled(): Promise<void> {
    while (this.running.size) await Promise.all(this.running.values());
  }
}
