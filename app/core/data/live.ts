// A live sequence: the present value and every later one, for as long as somebody listens.

export type Live<T> = {
  /** Answers how to stop. Nothing is told within this call itself. */
  listen(next: (value: T) => void, failed?: (error: Error) => void): () => void;
};

/** A value that never changes, such as what a guest has. */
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

/** The first value; then nobody listens any more. */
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

/** A value that cannot be changed so is told as a failure; the next one may be better. */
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
