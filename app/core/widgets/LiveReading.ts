import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import type { Live } from '../data/live.ts';

/** Time to wait for the first value, in milliseconds. Offline, a subscription gets neither a value nor an error. */
const timeoutMs = 10_000;

/**
 * Like `Reading`, for data that can change while it is shown. Stays subscribed as long as the screen is open.
 * `const order = useStateObject(() => new LiveReading(ServiceOrdersRepo.instance.getOrderStream(id)));`
 */
export class LiveReading<T> {
  state: 'reading' | 'done' | 'failed' = 'reading';
  value: T | undefined;
  readonly #live: Live<T>;
  #stop = () => {};

  /** `initialValue` is an already known value, which is shown until the first update arrives. */
  constructor(live: Live<T>, initialValue?: T) {
    this.#live = live;
    this.value = initialValue;
    makeAutoObservable(this, { value: observableRef }, { autoBind: true });
  }

  start(): void {
    this.dispose();
    this.state = this.value === undefined ? 'reading' : 'done';
    const timer = setTimeout(() => this.value === undefined && this.fail(), timeoutMs);
    const stopListening = this.#live.listen(
      (value) => {
        clearTimeout(timer);
        runInAction(() => {
          this.value = value;
          this.state = 'done';
        });
      },
      (error) => {
        clearTimeout(timer);
        reportCrash(error);
        this.fail();
      },
    );
    this.#stop = () => {
      clearTimeout(timer);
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
