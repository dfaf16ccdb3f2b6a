// The app's client for the document database.

import {
  type DocumentsRequest,
  type DocumentsSubscription,
  documentsTopic,
  encodeQuery,
  encodeWrite,
  type FoundJson,
  type JsonMap,
} from '#wire/documentMessages.ts';
import type { FoundDocument, Path, Query, Write, WrittenMap } from '#wire/documents.ts';
import { decodeMap } from '#wire/encoding.ts';
import { newId } from '#wire/newId.ts';
import type { StoredMap } from '#wire/values.ts';
import { type Connection, connection } from './connection.ts';
import { ask } from './http.ts';
import { identity } from './identity.ts';
import { SharedWatch } from './SharedWatch.ts';

type Failed = (error: Error) => void;

export class Documents {
  private readonly watches = new Map<string, SharedWatch>();

  constructor(private readonly connection: Connection) {}

  async read(path: Path): Promise<StoredMap | undefined> {
    if (lacksId(path)) return undefined;
    const data = (await this.ask({ read: path })) as JsonMap | null;
    return data ? decodeMap(data) : undefined;
  }

  async query(query: Query): Promise<FoundDocument[]> {
    if (lacksId(query.collection)) return [];
    const found = (await this.ask({ query: encodeQuery(query) })) as FoundJson[];
    return found.map(({ id, data }) => ({ id, path: `${query.collection}/${id}`, data: decodeMap(data) }));
  }

  /** Stores all of the writes or none. */
  async write(...writes: Write[]): Promise<void> {
    await this.ask({ write: writes.map(encodeWrite) });
  }

  /** Returns the id of the new document. */
  async add(collection: Path, data: WrittenMap): Promise<string> {
    const id = newId();
    await this.write({ kind: 'create', path: `${collection}/${id}`, data });
    return id;
  }

  /** Reports the current state and every change until the returned function is called or a failure occurs. */
  watch(path: Path, changed: (document: StoredMap | undefined) => void, failed?: Failed): () => void {
    const collection = path.slice(0, path.lastIndexOf('/'));
    return this.listen(collection, { read: path }, ([found]) => changed(found?.data), failed);
  }

  watchQuery(query: Query, changed: (found: FoundDocument[]) => void, failed?: Failed): () => void {
    return this.listen(query.collection, { query: encodeQuery(query) }, changed, failed);
  }

  private ask(request: DocumentsRequest) {
    return this.connection.request(documentsTopic, request);
  }

  /** All listeners to the same document or query share one subscription. */
  private listen(
    collection: Path,
    asked: DocumentsSubscription,
    changed: (found: FoundDocument[]) => void,
    failed: Failed = () => {},
  ): () => void {
    if (lacksId(collection, 'read' in asked ? asked.read : undefined)) return tellNothing(changed);
    const key = JSON.stringify(asked);
    let watch = this.watches.get(key);
    if (!watch) {
      watch = new SharedWatch(this.connection, collection, asked, () => this.watches.delete(key));
      this.watches.set(key, watch);
    }
    return watch.listen({ changed, failed });
  }
}

/** Whether a path lacks an id, as in "users/", because a screen was opened without it. Nothing is stored there. */
const lacksId = (...paths: (Path | undefined)[]) => paths.some((path) => path !== undefined && /\/(\/|$)/.test(path));

function tellNothing(changed: (found: FoundDocument[]) => void): () => void {
  let isHeard = true;
  queueMicrotask(() => isHeard && changed([]));
  return () => {
    isHeard = false;
  };
}

export const documents = new Documents(connection);

/** For writes while the page is closing, when the WebSocket no longer delivers them. */
export async function writeWhileClosing(...writes: Write[]): Promise<void> {
  const body = { write: writes.map(encodeWrite) };
  await ask('/services/documents', { body, token: identity.latestToken, keepalive: true });
}
