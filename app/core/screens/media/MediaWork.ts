import { makeAutoObservable } from 'mobx';
import { showFileRejected } from './showFileRejected.ts';

/** Tracks whether picked files are still being processed. Several jobs can run at the same time. */
export class MediaWork {
  private runningJobs = 0;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get isUnderWay(): boolean {
    return this.runningJobs > 0;
  }

  async run<Result>(job: () => Promise<Result>): Promise<Result> {
    this.changeRunningJobs(1);
    try {
      return await job();
    } finally {
      this.changeRunningJobs(-1);
    }
  }

  /** Runs a job that processes photos. If the job fails, shows a notice and resolves. */
  runForPhotos(job: () => Promise<void>): Promise<void> {
    return this.run(job).catch(() => showFileRejected('image'));
  }

  private changeRunningJobs(change: number): void {
    this.runningJobs += change;
  }
}

const workByOwner = new WeakMap<object, MediaWork>();

/**
 * Returns the `MediaWork` for the files of a record. Later calls for the same record return the same object, because
 * processing continues while the user is on another screen.
 */
export function mediaWorkOf(owner: object): MediaWork {
  const work = workByOwner.get(owner) ?? new MediaWork();
  workByOwner.set(owner, work);
  return work;
}
