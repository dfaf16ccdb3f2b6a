import { setImmediate as yieldToEventLoop } from 'node:timers/promises';

/** Limits how many tasks run at the same time. Each lane, such as one per caller, has its own limit and queue. */
export class Limiter {
  private readonly lanes = new Map<string, { running: number; waiting: (() => void)[] }>();

  constructor(private readonly maxRunning: number) {}

  async run<T>(task: () => Promise<T>, laneName = ''): Promise<T> {
    const lane = this.lanes.get(laneName) ?? { running: 0, waiting: [] };
    this.lanes.set(laneName, lane);
    if (lane.running < this.maxRunning) lane.running++;
    else await new Promise<void>((start) => lane.waiting.push(start));
    try {
      return await task();
    } finally {
      // Start the next task a moment later, so that the caller can process the result first.
      void yieldToEventLoop().then(() => {
        const startNext = lane.waiting.shift();
        if (startNext) startNext();
        else if (--lane.running === 0) this.lanes.delete(laneName);
      });
    }
  }

  /** Number of running and waiting tasks in a lane. */
  countTasks(laneName: string): number {
    const { running, waiting } = this.lanes.get(laneName) ?? { running: 0, waiting: [] };
    return running + waiting.length;
  }
}
