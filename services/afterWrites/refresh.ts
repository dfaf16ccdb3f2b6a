import type { Path } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Documents, Services } from '../Services.ts';

type Found = { path: Path; document: StoredMap } & Pick<Documents, 'query' | 'count' | 'sum'>;
type WorkOut = (found: Found) => Promise<StoredMap>;
type Turn = { running: Promise<void>; next?: Promise<void> };

/** Updates computed values in a document. Does nothing if the document is missing. */
export async function refresh({ documents }: Services, path: Path, workOut: WorkOut): Promise<void> {
  const { count, sum } = documents;
  await documents.transaction(async ({ read, query, write }) => {
    const document = await read(path);
    if (!document) return;
    const data = await workOut({ path, document, query, count, sum });
    await write({ kind: 'update', path, data });
  });
}

/**
 * Like `refresh`, but for counts and averages, which depend on many documents. All changes that arrive while a document
 * is being refreshed cause only one more refresh.
 */
export function refresher(workOut: WorkOut): (services: Services, path: Path) => Promise<void> {
  const turns = new Map<string, Turn>();
  return (services, path) => {
    const key = `${services.address}/${path}`;
    const begin = () => {
      const turn: Turn = { running: refresh(services, path, workOut) };
      turns.set(key, turn);
      const end = () => void (turn.next || turns.delete(key));
      turn.running.then(end, end);
      return turn.running;
    };
    const turn = turns.get(key);
    if (!turn) return begin();
    turn.next ??= turn.running.then(begin, begin);
    return turn.next;
  };
}
