import type { Path } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Documents, Services } from '../Services.ts';

type RefreshContext = { path: Path; document: StoredMap } & Pick<Documents, 'query' | 'count' | 'sum'>;
type ComputeFields = (context: RefreshContext) => Promise<StoredMap>;
type Refresh = { running: Promise<void>; next?: Promise<void> };

/** Updates computed values in a document. Does nothing if the document is missing. */
export async function refresh({ documents }: Services, path: Path, computeFields: ComputeFields): Promise<void> {
  const { count, sum } = documents;
  await documents.transaction(async ({ read, query, write }) => {
    const document = await read(path);
    if (!document) return;
    const data = await computeFields({ path, document, query, count, sum });
    await write({ kind: 'update', path, data });
  });
}

/**
 * Like `refresh`, but for counts and averages, which depend on many documents. All changes that arrive while a document
 * is being refreshed cause only one more refresh.
 */
export function coalescedRefresh(computeFields: ComputeFields): (services: Services, path: Path) => Promise<void> {
  const refreshes = new Map<string, Refresh>();
  return (services, path) => {
    const key = `${services.address}/${path}`;
    const start = () => {
      const current: Refresh = { running: refresh(services, path, computeFields) };
      refreshes.set(key, current);
      const end = () => void (current.next || refreshes.delete(key));
      current.running.then(end, end);
      return current.running;
    };
    const current = refreshes.get(key);
    if (!current) return start();
    current.next ??= current.running.then(start, start);
    return current.next;
  };
}
