// What most decisions are made of: they change the document, and somebody hears of it.

import type { FoundDocument } from '#wire/documents.ts';
import type { Stored, StoredMap } from '#wire/values.ts';
import { type Notice, notify } from '../notify.ts';
import type { Choice } from './decisions.tsx';

/** Whom a document concerns, and the route that opens it for them, where there is one. */
export type Concerned = (about: FoundDocument) => { uid: Stored | undefined; action?: string | undefined };
export type News = Pick<Notice, 'title' | 'body'>;

export const decided =
  (concerned: Concerned, changes: StoredMap | ((document: StoredMap) => StoredMap), news: News): Choice['decide'] =>
  async (services, about) => {
    const data = typeof changes === 'function' ? changes(about.data) : changes;
    await services.documents.write({ kind: 'update', path: about.path, data });
    const { uid, action } = concerned(about);
    if (typeof uid === 'string') await notify(services, uid, { ...news, ...(action && { action }) });
  };
