// The app's client for the document database.

import {
  type DocumentsRequest,
  type DocumentsSubscription,
  documentsTopic,
  encodeQuery,
  encodeWrite,
  type FoundJson,
} from '#wire/documentMessages.ts';
import type { FoundDocument, Path, Query, Write, WriteMap } from '#wire/documents.ts';
import { decodeMap, type JsonMap } from '#wire/encoding.ts';
import { newId } from '#wire/newId.ts';
import type { StoredMap } from '#wire/values.ts';
import { type Connection, connection } from './connection.ts';
import { fetchJson } from './http.ts';
import { identity } from './identity.ts';
import { SharedSubscription } from './SharedSubscription.ts';

type OnError = (error: Error) => void;

export class Documents {
  private readonly subscriptionsByKey = new Map<string, SharedSubscription>();

  constructor(private readonly connection: Connection) {}

  async read(path: Path): Promise<StoredMap | undefined> {
    if (lacksId(path)) return undefined;
    const data = (await this.request({ read: path })) as JsonMap | null;
    return data ? decodeMap(data) : undefined;
  }

  async query(query: Query): Promise<FoundDocument[]> {
    if (lacksId(query.collection)) return [];
    const found = (await this.request({ query: encodeQuery(query) })) as FoundJson[];
    return found.map(({ id, data }) => ({ id, path: `${query.collection}/${id}`, data: decodeMap(data) }));
  }

  /** Stores all of the writes or none. */
  async write(...writes: Write[]): Promise<void> {
    await this.request({ write: writes.map(encodeWrite) });
  }

  /** Returns the id of the new document. */
  async add(collection: Path, data: WriteMap): Promise<string> {
    const id = newId();
    await this.write({ kind: 'create', path: `${collection}/${id}`, data });
    return id;
  }

  /** Reports the current document and every change until the returned function is called or `onError` gets an error. */
  watch(path: Path, onChange: (document: StoredMap | undefined) => void, onError?: OnError): () => void {
    const collection = path.slice(0, path.lastIndexOf('/'));
    return this.listen(collection, { read: path }, ([found]) => onChange(found?.data), onError);
  }

  watchQuery(query: Query, onChange: (found: FoundDocument[]) => void, onError?: OnError): () => void {
    return this.listen(query.collection, { query: encodeQuery(query) }, onChange, onError);
  }

  private request(request: DocumentsRequest) {
    return this.connection.request(documentsTopic, request);
  }

  /** All listeners to the same document or query share one subscription. */
  private listen(
    collection: Path,
    subscription: DocumentsSubscription,
    onChange: (found: FoundDocument[]) => void,
    onError: OnError = () => {},
  ): () => void {
    if (lacksId(collection, 'read' in subscription ? subscription.read : undefined)) return emitNothing(onChange);
    const key = JSON.stringify(subscription);
    let shared = this.subscriptionsByKey.get(key);
    if (!shared) {
      shared = new SharedSubscription(this.connection, collection, subscription, () =>
        this.subscriptionsByKey.delete(key),
      );
      this.subscriptionsByKey.set(key, shared);
    }
    return shared.listen({ onChange, onError });
  }
}

/** Whether a path has an empty id, such as "users/". This happens when a screen is opened without an id. */
const lacksId = (...paths: (Path | undefined)[]) => paths.some((path) => path !== undefined && /\/(\/|$)/.test(path));

function emitNothing(onChange: (found: FoundDocument[]) => void): () => void {
  let isSubscribed = true;
  queueMicrotask(() => isSubscribed && onChange([]));
  return () => {
    isSubscribed = false;
  };
}

export const documents = new Documents(connection);

/** Writes while the page is closing, when the WebSocket no longer delivers messages. */
export async function writeWhileClosing(...writes: Write[]): Promise<void> {
  const body = { write: writes.map(encodeWrite) };
  await fetchJson('/services/documents', { body, token: identity.latestToken, keepalive: true });
}
