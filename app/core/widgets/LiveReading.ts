import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import type { Live } from '../data/live.ts';

/** In milliseconds. Without a network nothing fails, and nothing comes. */
const patience = 10_000;

/**
 * As `Reading`, for what can change while it is shown. It listens as long as the screen is open.
 * `const order = useStateObject(() => new LiveReading(ServiceOrdersRepo.instance.getOrderStream(id)));`
 */
export class LiveReading<T> {
  state: 'reading' | 'done' | 'failed' = 'reading';
  value: T | undefined;
  readonly #live: Live<T>;
  #stop = () => {};

  constructor(live: Live<T>) {
    this.#live = live;
    makeAutoObservable(this, { value: observableRef }, { autoBind: true });
  }

  start(): void {
    this.dispose();
    this.state = 'reading';
    const giveUp = setTimeout(() => this.fail(), patience);
    const stopListening = this.#live.listen(
      (value) => {
        clearTimeout(giveUp);
        runInAction(() => {
          this.value = value;
          this.state = 'done';
        });
      },
      (error) => {
        clearTimeout(giveUp);
        reportCrash(error);
        this.fail();
      },
    );
    this.#stop = () => {
      clearTimeout(giveUp);
      stopListening();
    };
  }

  dispose(): void {
    this.#stop();
  }

  private fail(): void {
    this.state = 'failed';
  }
}
