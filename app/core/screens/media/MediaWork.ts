import { makeAutoObservable } from 'mobx';

/** Tells whether picked files are still being made ready. Several choices can be under way at once. */
export class MediaWork {
  private running = 0;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get isUnderWay(): boolean {
    return this.running > 0;
  }

  async run<Result>(work: () => Promise<Result>): Promise<Result> {
    this.count(1);
    try {
      return await work();
    } finally {
      this.count(-1);
    }
  }

  private count(change: number): void {
    this.running += change;
  }
}
