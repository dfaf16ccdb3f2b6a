// One subscription to a document or a query, shared by all its listeners in this app.

import { type DocumentsSubscription, documentsTopic, type SubscriptionUpdate } from '#wire/documentMessages.ts';
import type { FoundDocument, Path } from '#wire/documents.ts';
import { decodeMap, type JsonMap } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import type { Connection } from './connection.ts';

type Listener = { onChange(found: FoundDocument[]): void; onError(error: Error): void };
type ReceivedDocument = { json: JsonMap; document: FoundDocument };

export class SharedSubscription {
  private readonly listeners = new Set<Listener>();
  private readonly unsubscribe: () => void;
  private receivedById = new Map<string, ReceivedDocument>();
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
    const received = ids.map((id) => this.receive(id, changed[id]));
    this.receivedById = new Map(received.map((one) => [one.document.id, one]));
    const previous = this.currentDocuments;
    const current = received.map(({ document }) => document);
    this.currentDocuments = current;
    const isUnchanged =
      previous?.length === current.length && current.every((document, index) => document === previous[index]);
    if (!isUnchanged) for (const listener of this.listeners) this.notify(listener, current);
  }

  /**
   * Returns the previous object if the document has not changed. `json` is absent if the services did not send it
   * again.
   */
  private receive(id: string, json: JsonMap | undefined): ReceivedDocument {
    const previous = this.receivedById.get(id);
    if (previous && (!json || sameJson(json, previous.json))) return previous;
    const data = json as JsonMap;
    return { json: data, document: { id, path: `${this.collection}/${id}`, data: decodeMap(data) } };
  }

  /** Calls the listener in a microtask, so that `listen` returns first and an error does not affect other listeners. */
  private notify(listener: Listener, documents: FoundDocument[]): void {
    queueMicrotask(() => this.listeners.has(listener) && listener.onChange(documents));
  }
}
