import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';

/**
 * Data that a screen loads when it opens, on a retry after a failure, and when the user returns to the screen. Rendered
 * by `WhenRead`.
 * `const pdf = useStateObject(() => new Reading(() => PdfsRepo.instance.getPdf(key)));`
 */
export class Reading<T> {
  state: 'reading' | 'done' | 'failed' = 'reading';
  value: T | undefined;
  readonly #load: () => Promise<T>;
  #latestRequest = 0;

  constructor(load: () => Promise<T>) {
    this.#load = load;
    makeAutoObservable(this, { value: observableRef }, { autoBind: true });
  }

  async start(): Promise<void> {
    this.state = 'reading';
    await this.comeBack();
  }

  /** Reloads the data. The previous value stays visible until the new one arrives, and also if the reload fails. */
  async comeBack(): Promise<void> {
    if (this.state === 'failed') this.state = 'reading';
    const request = ++this.#latestRequest;
    try {
      const value = await this.#load();
      runInAction(() => {
        if (request !== this.#latestRequest) return;
        this.value = value;
        this.state = 'done';
      });
    } catch (error) {
      reportCrash(error);
      runInAction(() => {
        if (request === this.#latestRequest && this.state === 'reading') this.state = 'failed';
      });
    }
  }
}
