import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';

/**
 * What a screen reads when it opens, and again when that failed; `WhenRead` shows it.
 * `const pdf = useStateObject(() => new Reading(() => PdfsRepo.instance.getPdf(key)));`
 */
export class Reading<T> {
  state: 'reading' | 'done' | 'failed' = 'reading';
  value: T | undefined;
  readonly #read: () => Promise<T>;

  constructor(read: () => Promise<T>) {
    this.#read = read;
    makeAutoObservable(this, { value: observableRef }, { autoBind: true });
  }

  async start(): Promise<void> {
    this.state = 'reading';
    try {
      const value = await this.#read();
      runInAction(() => {
        this.value = value;
        this.state = 'done';
      });
    } catch (error) {
      reportCrash(error);
      runInAction(() => {
        this.state = 'failed';
      });
    }
  }
}
