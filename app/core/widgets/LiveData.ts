import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import type { Subscribable } from '../data/subscribable.ts';

/** Time to wait for the first value, in milliseconds. Offline, a subscription gets neither a value nor an error. */
const timeoutMs = 10_000;

/**
 * Like `AsyncData`, for data that can change while it is shown. Stays subscribed as long as the screen is open.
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
