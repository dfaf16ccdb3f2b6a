import { makeAutoObservable } from 'mobx';
import { sayNotAdded } from './sayNotAdded.ts';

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

  /** For a screen of photos: a failure gives a notice, and the screen goes on as it was. */
  onPhotos(work: () => Promise<void>): Promise<void> {
    return this.run(work).catch(() => sayNotAdded('image'));
  }

  private count(change: number): void {
    this.running += change;
  }
}

const works = new WeakMap<object, MediaWork>();

/** The work on the files of this record. It goes on while the person looks at another screen. */
export function mediaWorkOf(owner: object): MediaWork {
  const work = works.get(owner) ?? new MediaWork();
  works.set(owner, work);
  return work;
}
