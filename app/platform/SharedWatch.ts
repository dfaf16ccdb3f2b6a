// One subscription to a document or a query, for all who listen to it in this app.

import { type DocumentsSubscription, documentsTopic, type SeenDocuments } from '#wire/documentMessages.ts';
import type { FoundDocument, Path } from '#wire/documents.ts';
import { decodeMap } from '#wire/encoding.ts';
import type { Connection } from './connection.ts';

type Listener = { changed(found: FoundDocument[]): void; failed(error: Error): void };

export class SharedWatch {
  private readonly listeners = new Set<Listener>();
  private readonly stop: () => void;
  private readonly texts = new Map<string, string>();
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

  /** After a lost connection everything arrives again; only what is new is told. */
  private see({ ids, changed }: SeenDocuments): void {
    const before = this.found;
    const held = new Map(before?.map((document) => [document.id, document]));
    this.found = ids.map((id) => {
      const data = changed[id];
      const document = held.get(id);
      if (!data) return document as FoundDocument;
      const text = JSON.stringify(data);
      if (document && this.texts.get(id) === text) return document;
      this.texts.set(id, text);
      return { id, path: `${this.collection}/${id}`, data: decodeMap(data) };
    });
    const present = new Set(ids);
    for (const id of held.keys()) if (!present.has(id)) this.texts.delete(id);
    const isSame = before?.length === ids.length && this.found.every((document, n) => document === before[n]);
    if (!isSame) for (const listener of this.listeners) this.tell(listener, this.found);
  }

  /** Never within the call that listens, and one listener's failure is not another's. */
  private tell(listener: Listener, found: FoundDocument[]): void {
    queueMicrotask(() => this.listeners.has(listener) && listener.changed(found));
  }
}
