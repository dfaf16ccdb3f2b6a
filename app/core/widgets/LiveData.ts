import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import type { Subscribable } from '../data/subscribable.ts';

/**
 * Time to wait for the first value, in milliseconds. Without a limit, the screen would load forever while offline,
 * because the subscription then gets neither a value nor an error.
 */
const timeoutMs = 10_000;

/**
 * Data that can change while a screen shows it. Stays subscribed as long as the screen is open. Rendered by
 * `AsyncView`.
 * `const order = useStateObject(() => new LiveData(ServiceOrdersRepo.instance.getOrderStream(id)));`
 */
export class LiveData<T> {
  state: 'loading' | 'done' | 'failed' = 'loading';
  value: T | undefined;
  readonly #live: Subscribable<T>;
  #stop = () => {};

  /** `initialValue` is an already known value, which is shown until the first update arrives. */
  constructor(live: Subscribable<T>, initialValue?: T) {
    this.#live = live;
    this.value = initialValue;
    makeAutoObservable(this, { value: observableRef }, { autoBind: true });
  }

  start(): void {
    this.dispose();
    this.state = this.value === undefined ? 'loading' : 'done';
    const timer = setTimeout(() => this.value === undefined && this.fail(), timeoutMs);
    const stopListening = this.#live.subscribe(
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
