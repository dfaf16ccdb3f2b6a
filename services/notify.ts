// Notifications to users. Each one is a document in the user's list of notifications. When it is stored, a trigger
// updates the number of unseen notifications and sends a push message. Chat messages are not in this list:
// `triggers/messages.ts` sends their push messages.

import { newId } from '#wire/newId.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import type { Services, Transaction } from './Services.ts';
import type { Text } from './serverPages/language.ts';

/** A `Text` is shown in the user's language. A string was written by a user and is not translated. */
export type NoticeText = Text | string;

export type Notice = {
  title: NoticeText;
  body?: NoticeText;
  /** The route that opens on a tap, such as "/order_details_screen?id=…". */
  action?: string;
  /** URL of a picture. Without one, the app shows its own. */
  image?: string;
  /**
   * Id of the notification. A second notification with the same id is ignored, so a retry does not notify the user
   * twice.
   */
  id?: string;
};

export type OrderNotice = Notice & { title: Text };

/** Returns the text in the language of the user's app. */
export function textFor(person: StoredMap | undefined, text: NoticeText): string {
  return typeof text === 'string' ? text : text[person?.user_app_language === 'en' ? 'en' : 'ar'];
}

export function notify({ documents }: Services, uid: string, notice: Notice): Promise<void> {
  return documents.transaction((transaction) => notifyInTransaction(transaction, uid, notice));
}

/** Notifies the user only if the transaction is committed. */
export async function notifyInTransaction({ read, write }: Transaction, uid: string, notice: Notice): Promise<void> {
  const { title, body = '', action = null, image = null, id = newId() } = notice;
  const path = `users/${uid}/user_notifications/${id}`;
  if (await read(path)) return;
  const person = await read(`users/${uid}`);
  const data = {
    title: textFor(person, title),
    body: textFor(person, body),
    image,
    seen: false,
    timestamp: Timestamp.now(),
    actions: [],
    action,
  };
  await write({ kind: 'replace', path, data });
}

/**
 * Notifies the customer of an order. The name of the ordered service is added to the title, since customers can have
 * several orders.
 */
export async function notifyOfOrder(transaction: Transaction, order: StoredMap, notice: OrderNotice): Promise<void> {
  const { user_uid: uid } = order;
  if (typeof uid !== 'string') return;
  const serviceName = await findServiceName(transaction, order);
  const { ar, en } = notice.title;
  const title = serviceName ? { ar: `${ar}: ${serviceName.ar}`, en: `${en}: ${serviceName.en}` } : notice.title;
  await notifyInTransaction(transaction, uid, { ...notice, title });
}

/**
 * Finds the name of the ordered service. If several services have the same code, the one with the highest priority is
 * used.
 */
export async function findServiceName(
  { query }: Pick<Transaction, 'query'>,
  { service_code: code = null }: StoredMap,
): Promise<Text | undefined> {
  const [service] = await query({
    collection: 'services',
    where: [{ key: 'code', is: 'equal', value: code }],
    order: [{ key: 'priority', descending: true }],
    limit: 1,
  });
  const { name_ar: ar, name_en: en = ar } = service?.data ?? {};
  return ar ? { ar: `${ar}`, en: `${en}` } : undefined;
}
