import { setTimeout as pause, setImmediate as yieldToEventLoop } from 'node:timers/promises';

/**
 * How often the usage of each lane is halved, so that recent tasks matter more than earlier ones. A lane is the queue
 * of one caller, and its usage is the time that its tasks have taken.
 */
const halfLifeMs = 10_000;
/**
 * Processing time charged to each new caller, similar to what browsing the app takes. If it were zero, a steady stream
 * of new callers would always go first.
 */
const initialUsageMs = 100;

/**
 * Limits how many tasks run at the same time. The others wait in lanes: separate queues, usually one for each caller.
 * The next task comes from the lane that has used the least time recently, so that heavy users only delay themselves.
 * Within a lane the order is kept.
 */
export class FairQueue {
  private readonly queues = new Map<string, (() => void)[]>();
  private readonly usage = new Map<string, number>();
  private lastDecay: number;
  private freeSlots: number;

  /**
   * `pauseRatio` is the length of the pause after each task, as a fraction of the task's duration. During the pause,
   * the process can do work that is not in the queue.
   */
  constructor(
    maxRunning: number,
    private readonly pauseRatio = 0,
    private readonly now = () => performance.now(),
  ) {
    this.freeSlots = maxRunning;
    this.lastDecay = now();
  }

  /** Runs a task when its turn comes. A task with several lanes waits in the one that has used the least time. */
  async run<T>(task: () => Promise<T>, lanes: string[]): Promise<T> {
    this.decayUsage();
    const lane = this.leastUsedLane(lanes);
    if (this.freeSlots > 0) this.freeSlots--;
    else
      await new Promise<void>((start) => {
        const queue = this.queues.get(lane) ?? [];
        queue.push(start);
        this.queues.set(lane, queue);
      });
    const startedAt = this.now();
    try {
      return await task();
    } finally {
      void this.finish(lane, startedAt);
    }
  }

  countWaiting(lane: string): number {
    return this.queues.get(lane)?.length ?? 0;
  }

  private async finish(lane: string, startedAt: number): Promise<void> {
    // Let the caller process the result first, so that `duration` includes this work.
    await yieldToEventLoop();
    const duration = this.now() - startedAt;
    this.usage.set(lane, (this.usage.get(lane) ?? 0) + duration);
    const pauseMs = duration * this.pauseRatio;
    if (pauseMs >= 1 && this.queues.size > 0) await pause(pauseMs);
    this.startNext();
  }

  private startNext(): void {
    if (this.queues.size === 0) {
      this.freeSlots++;
      return;
    }
    const lane = this.leastUsedLane(this.queues.keys());
    const queue = this.queues.get(lane) ?? [];
    const start = queue.shift();
    if (queue.length === 0) this.queues.delete(lane);
    start?.();
  }

  private leastUsedLane(lanes: Iterable<string>): string {
    let [minUsage, leastUsed] = [Number.POSITIVE_INFINITY, ''];
    for (const lane of lanes) {
      const usage = this.usageOf(lane);
      if (usage < minUsage) [minUsage, leastUsed] = [usage, lane];
    }
    return leastUsed;
  }

  private usageOf(lane: string): number {
    return this.usage.get(lane) ?? initialUsageMs;
  }

  private decayUsage(): void {
    const halvings = Math.floor((this.now() - this.lastDecay) / halfLifeMs);
    if (halvings === 0) return;
    this.lastDecay += halvings * halfLifeMs;
    for (const [lane, usage] of this.usage) {
      // While a lane has waiting tasks, its usage stops decaying just above the usage of a new caller. Otherwise, this
      // lane could always go first, and the new caller could wait forever.
      const minUsage = this.queues.has(lane) ? Math.min(usage, initialUsageMs + 1) : 0;
      const decayed = Math.max(usage / 2 ** halvings, minUsage);
      if (decayed < 1) this.usage.delete(lane);
      else this.usage.set(lane, decayed);
    }
  }
}
