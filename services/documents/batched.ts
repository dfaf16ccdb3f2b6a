/**
 * Batches all calls made within one iteration of the event loop into a single call of `handleBatch`. Every caller gets
 * its result.
 */
export function batched<T, R>(handleBatch: (items: T[]) => Promise<R>): (item: T) => Promise<R> {
  let batch: { items: T[]; result: Promise<R> } | undefined;
  const startBatch = () => {
    const items: T[] = [];
    const result = new Promise((resolve) => setImmediate(resolve)).then(() => {
      batch = undefined;
      return handleBatch(items);
    });
    return { items, result };
  };
  return (item) => {
    batch ??= startBatch();
    batch.items.push(item);
    return batch.result;
  };
}
