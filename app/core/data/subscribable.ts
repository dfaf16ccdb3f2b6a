// A value that changes over time. Listeners get the current value and every later one until they unsubscribe.

export type Subscribable<T> = {
  /** Returns a function that unsubscribes. The callbacks are never called before `subscribe` has returned. */
  subscribe(onNext: (value: T) => void, onError?: (error: Error) => void): () => void;
};

/** Emits this value and then nothing more, for example an empty list for guests, who have no stored data. */
export function subscribableOf<T>(value: T): Subscribable<T> {
  return {
    subscribe: (onNext) => {
      let isSubscribed = true;
      queueMicrotask(() => isSubscribed && onNext(value));
      return () => {
        isSubscribed = false;
      };
    },
  };
}

/** Resolves with the first value, then unsubscribes. */
export function firstValueOf<T>(live: Subscribable<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const unsubscribe = live.subscribe(
      (value) => {
        unsubscribe();
        resolve(value);
      },
      (error) => {
        unsubscribe();
        reject(error);
      },
    );
  });
}

/** Applies `transform` to each value. When it throws, `onError` gets the error, and the subscription continues. */
export function mapSubscribable<T, U>(live: Subscribable<T>, transform: (value: T) => U): Subscribable<U> {
  return {
    subscribe: (onNext, onError) =>
      live.subscribe((value) => {
        let transformed: U;
        try {
          transformed = transform(value);
        } catch (error) {
          onError?.(error as Error);
          return;
        }
        onNext(transformed);
      }, onError),
  };
}

/** Repeats the last known value when the live one becomes undefined, for example because its document was deleted. */
export function keepLastValue<T>(live: Subscribable<T | undefined>, initialValue?: T): Subscribable<T | undefined> {
  let lastValue = initialValue;
  return mapSubscribable(live, (value) => {
    lastValue = value ?? lastValue;
    return lastValue;
  });
}
