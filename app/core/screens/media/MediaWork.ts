import { makeAutoObservable } from 'mobx';
import { sayNotAdded } from './sayNotAdded.ts';

/** Tracks whether picked files are still being processed. Several jobs can run at the same time. */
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

  /** Like `run`, for photos: shows a notice instead of rejecting if the work fails. */
  onPhotos(work: () => Promise<void>): Promise<void> {
    return this.run(work).catch(() => sayNotAdded('image'));
  }

  private count(change: number): void {
    this.running += change;
  }
}

const works = new WeakMap<object, MediaWork>();

/** Returns the work on the files of a record. The work continues while the user is on another screen. */
export function mediaWorkOf(owner: object): MediaWork {
  const work = works.get(owner) ?? new MediaWork();
  works.set(owner, work);
  return work;
}
