import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';

/**
 * Data that a screen loads when it opens, on a retry after a failure, and when the user returns to the screen. Rendered
 * by `AsyncView`.
 * `const pdf = useStateObject(() => new AsyncData(() => PdfsRepo.instance.getPdf(key)));`
 */
export class AsyncData<T> {
  state: 'loading' | 'done' | 'failed' = 'loading';
  value: T | undefined;
  readonly #load: () => Promise<T>;
  #latestRequest = 0;

  constructor(load: () => Promise<T>) {
    this.#load = load;
    makeAutoObservable(this, { value: observableRef }, { autoBind: true });
  }

  async start(): Promise<void> {
    this.state = 'loading';
    await this.reload();
  }

  /** Reloads the data. The previous value stays visible until the new one arrives, and also if the reload fails. */
  async reload(): Promise<void> {
    if (this.state === 'failed') this.state = 'loading';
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
        if (request === this.#latestRequest && this.state === 'loading') this.state = 'failed';
      });
    }
  }
}
