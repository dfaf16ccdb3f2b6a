// A value that changes over time. Listeners get the current value and every later one until they unsubscribe.

export type Live<T> = {
  /** Returns a function that unsubscribes. The callbacks are never called before `listen` has returned. */
  listen(next: (value: T) => void, failed?: (error: Error) => void): () => void;
};

/** A value that never changes, such as the empty list of a guest. */
export function unchanging<T>(value: T): Live<T> {
  return {
    listen: (next) => {
      let isHeard = true;
      queueMicrotask(() => isHeard && next(value));
      return () => {
        isHeard = false;
      };
    },
  };
}

/** Resolves with the first value, then unsubscribes. */
export function firstOf<T>(live: Live<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const stop = live.listen(
      (value) => {
        stop();
        resolve(value);
      },
      (error) => {
        stop();
        reject(error);
      },
    );
  });
}

/** Applies `change` to each value. When it throws, `failed` gets the error, and the subscription continues. */
export function mapLive<T, U>(live: Live<T>, change: (value: T) => U): Live<U> {
  return {
    listen: (next, failed) =>
      live.listen((value) => {
        let changed: U;
        try {
          changed = change(value);
        } catch (error) {
          failed?.(error as Error);
          return;
        }
        next(changed);
      }, failed),
  };
}
