// One subscription to a document or a query, shared by all its listeners in this app.

import {
  type DocumentsSubscription,
  documentsTopic,
  type JsonMap,
  type SeenDocuments,
} from '#wire/documentMessages.ts';
import type { FoundDocument, Path } from '#wire/documents.ts';
import { decodeMap } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import type { Connection } from './connection.ts';

type Listener = { changed(found: FoundDocument[]): void; failed(error: Error): void };

export class SharedWatch {
  private readonly listeners = new Set<Listener>();
  private readonly stop: () => void;
  private received = new Map<string, JsonMap>();
  private found: FoundDocument[] | undefined;

  constructor(
    connection: Connection,
    private readonly collection: Path,
    asked: DocumentsSubscription,
    private readonly ended: () => void,
  ) {
    this.stop = connection.subscribe(
      documentsTopic,
      asked,
      (message) => this.see(message as SeenDocuments),
      (error) => {
        ended();
        for (const listener of this.listeners) queueMicrotask(() => listener.failed(error));
        this.listeners.clear();
      },
    );
  }

  listen(listener: Listener): () => void {
    this.listeners.add(listener);
    if (this.found) this.tell(listener, this.found);
    return () => {
      if (!this.listeners.delete(listener) || this.listeners.size) return;
      this.stop();
      this.ended();
    };
  }

  /** After a reconnect the services send every document again. Listeners are called only if something has changed. */
  private see({ ids, changed }: SeenDocuments): void {
    const before = this.found;
    const held = new Map(before?.map((document) => [document.id, document]));
    const received = new Map(ids.map((id) => [id, changed[id] ?? (this.received.get(id) as JsonMap)]));
    this.found = ids.map((id) => {
      const data = received.get(id) as JsonMap;
      const document = held.get(id);
      if (document && sameJson(data, this.received.get(id))) return document;
      return { id, path: `${this.collection}/${id}`, data: decodeMap(data) };
    });
    this.received = received;
    const isSame = before?.length === ids.length && this.found.every((document, n) => document === before[n]);
    if (!isSame) for (const listener of this.listeners) this.tell(listener, this.found);
  }

  /** Calls the listener in a microtask: after `listen` has returned, and isolated from errors in other listeners. */
  private tell(listener: Listener, found: FoundDocument[]): void {
    queueMicrotask(() => this.listeners.has(listener) && listener.changed(found));
  }
}
