import { FairQueue } from './FairQueue.ts';

/**
 * Limits how many tasks run at the same time in each lane, such as that of a caller. Lanes do not wait for each other.
 */
export class LaneLimiter {
  private readonly lanes = new Map<string, { queue: FairQueue; taskCount: number }>();

  constructor(private readonly maxPerLane: number) {}

  async run<T>(lane: string, task: () => Promise<T>): Promise<T> {
    const entry = this.lanes.get(lane) ?? { queue: new FairQueue(this.maxPerLane), taskCount: 0 };
    this.lanes.set(lane, entry);
    entry.taskCount++;
    try {
      return await entry.queue.run(task);
    } finally {
      if (--entry.taskCount === 0) this.lanes.delete(lane);
    }
  }

  /** Number of running and waiting tasks in a lane. */
  countTasks(lane: string): number {
    return this.lanes.get(lane)?.taskCount ?? 0;
  }
}
