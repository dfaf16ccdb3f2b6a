// One subscription to a document or a query, shared by all its listeners in this app.

import { type DocumentsSubscription, documentsTopic, type SubscriptionUpdate } from '#wire/documentMessages.ts';
import type { FoundDocument, Path } from '#wire/documents.ts';
import { decodeMap, type JsonMap } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import type { Connection } from './connection.ts';

type Listener = { onChange(found: FoundDocument[]): void; onError(error: Error): void };

export class SharedSubscription {
  private readonly listeners = new Set<Listener>();
  private readonly unsubscribe: () => void;
  private receivedById = new Map<string, JsonMap>();
  private currentDocuments: FoundDocument[] | undefined;

  constructor(
    connection: Connection,
    private readonly collection: Path,
    subscription: DocumentsSubscription,
    private readonly onEnd: () => void,
  ) {
    this.unsubscribe = connection.subscribe(
      documentsTopic,
      subscription,
      (message) => this.handleMessage(message as SubscriptionUpdate),
      (error) => {
        onEnd();
        for (const listener of this.listeners) queueMicrotask(() => listener.onError(error));
        this.listeners.clear();
      },
    );
  }

  listen(listener: Listener): () => void {
    this.listeners.add(listener);
    if (this.currentDocuments) this.notify(listener, this.currentDocuments);
    return () => {
      if (!this.listeners.delete(listener) || this.listeners.size) return;
      this.unsubscribe();
      this.onEnd();
    };
  }

  /** After a reconnect the services send every document again. Listeners are called only if something has changed. */
  private handleMessage({ ids, changed }: SubscriptionUpdate): void {
    const previousDocuments = this.currentDocuments;
    const previousById = new Map(previousDocuments?.map((document) => [document.id, document]));
    const receivedById = new Map(ids.map((id) => [id, changed[id] ?? (this.receivedById.get(id) as JsonMap)]));
    this.currentDocuments = ids.map((id) => {
      const data = receivedById.get(id) as JsonMap;
      const document = previousById.get(id);
      if (document && sameJson(data, this.receivedById.get(id))) return document;
      return { id, path: `${this.collection}/${id}`, data: decodeMap(data) };
    });
    this.receivedById = receivedById;
    const isUnchanged =
      previousDocuments?.length === ids.length &&
      this.currentDocuments.every((document, n) => document === previousDocuments[n]);
    if (!isUnchanged) for (const listener of this.listeners) this.notify(listener, this.currentDocuments);
  }

  /** Calls the listener in a microtask: after `listen` has returned, and isolated from errors in other listeners. */
  private notify(listener: Listener, documents: FoundDocument[]): void {
    queueMicrotask(() => this.listeners.has(listener) && listener.onChange(documents));
  }
}
