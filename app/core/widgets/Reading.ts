import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';

/**
 * What a screen reads when it opens, again when that failed, and again when the person comes back to the screen;
 * `WhenRead` shows it.
 * `const pdf = useStateObject(() => new Reading(() => PdfsRepo.instance.getPdf(key)));`
 */
export class Reading<T> {
  state: 'reading' | 'done' | 'failed' = 'reading';
  value: T | undefined;
  readonly #read: () => Promise<T>;
  #latest = 0;

  constructor(read: () => Promise<T>) {
    this.#read = read;
    makeAutoObservable(this, { value: observableRef }, { autoBind: true });
  }

  async start(): Promise<void> {
    this.state = 'reading';
    await this.comeBack();
  }

  /** What was read before shows until the new has come, and stays when that fails. */
  async comeBack(): Promise<void> {
    if (this.state === 'failed') this.state = 'reading';
    const reading = ++this.#latest;
    try {
      const value = await this.#read();
      runInAction(() => {
        if (reading !== this.#latest) return;
        this.value = value;
        this.state = 'done';
      });
    } catch (error) {
      reportCrash(error);
      runInAction(() => {
        if (reading === this.#latest && this.state === 'reading') this.state = 'failed';
      });
    }
  }
}
