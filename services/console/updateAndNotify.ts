// Creates handlers for the buttons of the console. Each handler updates a document and notifies a user.

import type { FoundDocument } from '#wire/documents.ts';
import type { Stored, StoredMap } from '#wire/values.ts';
import { type Notice, notify } from '../notify.ts';
import type { Text } from '../serverPages/language.ts';
import type { Choice } from './createDecisionSection.tsx';

/** Returns the user to notify about a document. */
export type GetRecipient = (document: FoundDocument) => {
  uid: Stored | undefined;
  /** The app's route that the notification opens. */
  action?: string;
  /** The document's name, for the notification's title. Needed only if a user can have several such documents. */
  name?: Text;
};
export type DecisionNotice = Pick<Notice, 'body'> & { title: Text };

export const updateAndNotify =
  (
    getRecipient: GetRecipient,
    changes: StoredMap | ((document: StoredMap) => StoredMap),
    notice: DecisionNotice,
  ): Choice['decide'] =>
  async (services, document) => {
    const data = typeof changes === 'function' ? changes(document.data) : changes;
    await services.documents.write({ kind: 'update', path: document.path, data });
    const { uid, action, name } = getRecipient(document);
    const { ar, en } = notice.title;
    const title = name ? { ar: `${ar}: ${name.ar}`, en: `${en}: ${name.en}` } : notice.title;
    if (typeof uid === 'string') await notify(services, uid, { ...notice, title, ...(action && { action }) });
  };
