/**
 * Batches all calls made within one turn of the event loop into a single call of `work`. Every caller gets its result.
 */
export function gathered<T, R>(work: (items: T[]) => Promise<R>): (item: T) => Promise<R> {
  let next: { items: T[]; result: Promise<R> } | undefined;
  const begin = () => {
    const items: T[] = [];
    const result = new Promise((resolve) => setImmediate(resolve)).then(() => {
      next = undefined;
      return work(items);
    });
    return { items, result };
  };
  return (item) => {
    next ??= begin();
    next.items.push(item);
    return next.result;
  };
}
