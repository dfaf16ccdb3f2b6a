// Runs triggers after writes. Each run stays in the `waiting` table until it has succeeded, so that it can be retried
// after an error or a crash.

import { hasErrorCode, type Path, ServiceError } from '#wire/documents.ts';
import { decodeMap } from '#wire/encoding.ts';
import { logFailure } from '../logFailure.ts';
import type { Services, Trigger } from '../Services.ts';
import { batched } from './batched.ts';
import { pathMatcher } from './pathMatcher.ts';
import type { StoredChange, TriggerRun } from './store.ts';
import { maxAttempts } from './tables.ts';

type RegisteredTrigger = Trigger & { matchPath: ReturnType<typeof pathMatcher> };

/**
 * How often to look for failed or interrupted trigger runs. Each time, an instance also extends its claims on the runs
 * that it is working on, because a claim expires after 20 seconds.
 */
const retryIntervalMs = 5000;
/** Maximum number of unfinished trigger runs to retry at once, so that a large backlog does not block the services. */
const batchSize = 500;

/**
 * SQL condition for trigger runs that can be retried now. `due` is never set to more than 20 seconds ahead. So if it is
 * more than a minute ahead, the clock has been set back since then, and the run is retried as well.
 */
const isDue = "due NOT BETWEEN now() AND now() + interval '1 minute'";

type LeftoverRun = { id: string; trigger: string; path: Path; tries: number } & Omit<StoredChange, 'path'>;

export class TriggerRunner {
  private readonly triggers = new Map<string, RegisteredTrigger>();
  /** The latest trigger run for each document. The next one waits for it, so that triggers see changes in order. */
  private readonly latestRuns = new Map<Path, Promise<void>>();
  /** Ids of the trigger runs that this instance is working on. */
  private readonly claimedRuns = new Set<string>();
  private retrying: Promise<void> | undefined;
  /** Names of the triggers whose unfinished runs have not been retried since the services started. */
  private readonly triggersToRetry = new Set<string>();
  /**
   * Highest run id when the services started. With the embedded database, runs up to this id were interrupted or have
   * failed before the start, so they can be retried at once. With a database server, this id stays '0', because another
   * instance may still be working on earlier runs.
   */
  private lastRunBeforeStart = '0';
  private isShuttingDown = false;
  /**
   * Deletes finished trigger runs in batches. After a crash, those that were not deleted yet run again, so triggers
   * must be idempotent.
   */
  private readonly deleteFinished = batched((ids: string[]) =>
    this.services.sql.query('DELETE FROM waiting WHERE id = ANY($1::bigint[])', [ids]),
  );

  constructor(private readonly services: Services) {}

  async start(): Promise<void> {
    const { settings, sql } = this.services;
    const [newest] = await sql.query<{ id: string | null }>('SELECT max(id)::text AS id FROM waiting');
    if (!settings.databaseUrl) this.lastRunBeforeStart = newest?.id ?? '0';
    const timer = setInterval(() => {
      // The database may be unreachable for a moment. The next interval tries again.
      this.extendClaims().catch(() => {});
      this.retrying ??= this.retryLeftoverRuns()
        .catch(() => {})
        .finally(() => {
          this.retrying = undefined;
        });
    }, retryIntervalMs);
    this.services.onShutdown(async () => {
      clearInterval(timer);
      this.isShuttingDown = true;
      await this.retrying;
      await this.settled();
    });
  }

  add(trigger: Trigger): void {
    this.triggers.set(trigger.name, { ...trigger, matchPath: pathMatcher(trigger.path) });
    this.triggersToRetry.add(trigger.name);
  }

  private async extendClaims(): Promise<void> {
    if (this.claimedRuns.size)
      await this.services.sql.query('UPDATE waiting SET due = DEFAULT WHERE id = ANY($1::bigint[])', [
        [...this.claimedRuns],
      ]);
  }

  private async retryLeftoverRuns(): Promise<void> {
    // After a start, also retry runs that have failed `maxAttempts` times, because the fault may be fixed by now.
    const names = [...this.triggersToRetry];
    if (names.length) await this.claimAndRun(names, `(${isDue} OR id <= ${this.lastRunBeforeStart})`);
    for (const name of names) this.triggersToRetry.delete(name);
    await this.claimAndRun([...this.triggers.keys()], `${isDue} AND tries < ${maxAttempts}`);
  }

  private async claimAndRun(triggers: string[], condition: string): Promise<void> {
    let lastId = '0';
    while (!this.isShuttingDown) {
      const leftoverRuns = await this.services.sql.query<LeftoverRun>(
        `WITH found AS (
           SELECT id FROM waiting WHERE ${condition} AND id > $1::bigint AND trigger = ANY($2) AND id <> ALL($3::bigint[])
           ORDER BY id LIMIT ${batchSize} FOR UPDATE SKIP LOCKED
         ), taken AS (
           UPDATE waiting SET due = DEFAULT, tries = tries + 1 WHERE id IN (SELECT id FROM found) RETURNING *
         )
         SELECT id::text, trigger, path, before, after, tries FROM taken ORDER BY taken.id`,
        [lastId, triggers, [...this.claimedRuns]],
      );
      const last = leftoverRuns.at(-1);
      if (!last) return;
      lastId = last.id;
      await this.run(
        leftoverRuns.map(({ id, trigger, path, before, after, tries }) => ({
          id,
          trigger,
          change: { path, before: before ?? undefined, after: after ?? undefined },
          isLastAttempt: tries >= maxAttempts,
        })),
      );
    }
  }

  namesFor(path: Path): string[] {
    return [...this.triggers.values()].filter(({ matchPath }) => matchPath(path)).map(({ name }) => name);
  }

  /** Runs triggers, and resolves when each of them has succeeded or failed. */
  async run(runs: TriggerRun[]): Promise<void> {
    const promises = runs.map((run) => {
      const { path } = run.change;
      this.claimedRuns.add(run.id);
      const finished = (this.latestRuns.get(path) ?? Promise.resolve()).then(() => this.runOne(run));
      this.latestRuns.set(path, finished);
      void finished.then(() => this.latestRuns.get(path) === finished && this.latestRuns.delete(path));
      return finished;
    });
    await Promise.all(promises);
  }

  private async runOne({ id, trigger: name, change, isLastAttempt }: TriggerRun): Promise<void> {
    const { path, before, after } = change;
    const trigger = this.triggers.get(name);
    const params = trigger?.matchPath(path);
    try {
      if (trigger && params)
        await trigger.run(this.services, {
          path,
          params,
          before: before && decodeMap(before),
          after: after && decodeMap(after),
        });
      await this.deleteFinished(id);
    } catch (error) {
      logFailure(`Trigger ${name} failed for ${path}:`, error);
      // After the last attempt, drop runs with an error that a retry cannot fix, such as a missing document. Keep all
      // others: the fault may be fixed before the next start.
      const isPermanent = error instanceof ServiceError && !hasErrorCode(error, 'failed', 'offline');
      if (isLastAttempt && isPermanent) await this.deleteFinished(id).catch(() => {});
    }
    this.claimedRuns.delete(id);
  }

  async settled(): Promise<void> {
    while (this.latestRuns.size) await Promise.all(this.latestRuns.values());
  }
}
