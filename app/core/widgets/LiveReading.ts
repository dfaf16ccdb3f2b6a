import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import type { Live } from '../data/live.ts';

/** Time to wait for the first value, in milliseconds. Offline, a subscription gets neither a value nor an error. */
const patience = 10_000;

/**
 * Like `Reading`, for data that can change while it is shown. Stays subscribed as long as the screen is open.
 * `const order = useStateObject(() => new LiveReading(ServiceOrdersRepo.instance.getOrderStream(id)));`
 */
export class LiveReading<T> {
  state: 'reading' | 'done' | 'failed' = 'reading';
  value: T | undefined;
  readonly #live: Live<T>;
  #stop = () => {};

  /** `atHand` is an already known value, which is shown until the first update arrives. */
  constructor(live: Live<T>, atHand?: T) {
    this.#live = live;
    this.value = atHand;
    makeAutoObservable(this, { value: observableRef }, { autoBind: true });
  }

  start(): void {
    this.dispose();
    this.state = this.value === undefined ? 'reading' : 'done';
    const giveUp = setTimeout(() => this.value === undefined && this.fail(), patience);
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
