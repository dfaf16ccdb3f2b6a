// A value that changes over time. Listeners get the current value and every later one until they unsubscribe.

export type Live<T> = {
  /** Returns a function that unsubscribes. The callbacks are never called before `listen` has returned. */
  listen(onNext: (value: T) => void, onError?: (error: Error) => void): () => void;
};

/** A value that never changes, such as the empty list of a guest. */
export function unchanging<T>(value: T): Live<T> {
  return {
    listen: (onNext) => {
      let isSubscribed = true;
      queueMicrotask(() => isSubscribed && onNext(value));
      return () => {
        isSubscribed = false;
      };
    },
  };
}

/** Resolves with the first value, then unsubscribes. */
export function firstOf<T>(live: Live<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const unsubscribe = live.listen(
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
export function mapLive<T, U>(live: Live<T>, transform: (value: T) => U): Live<U> {
  return {
    listen: (onNext, onError) =>
      live.listen((value) => {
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
