// Notifications: documents that a person finds in their list. Their count and the push follow by themselves.

import { newId } from '#wire/newId.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import type { Text } from './drawnPages/language.ts';
import type { Services, Transaction } from './Services.ts';

/** In both languages, of which the person gets their own; or as somebody wrote it. */
export type Words = Text | string;

export type Notice = {
  title: Words;
  body?: Words;
  /** The route that a tap opens: "/order_details_screen?id=…". */
  action?: string;
  /** The address of a picture; the app has one for those without. */
  image?: string;
  /** Names what is told, for whoever may run twice: under the same name a person is told once. */
  once?: string;
};

export type OrderNotice = Notice & { title: Text };

/** In the language of their app. */
export function wordsFor(person: StoredMap | undefined, words: Words): string {
  return typeof words === 'string' ? words : words[person?.user_app_language === 'en' ? 'en' : 'ar'];
}

export function notify({ documents }: Services, uid: string, notice: Notice): Promise<void> {
  return documents.transaction((open) => notifyWithin(open, uid, notice));
}

/** People hear of it if what is written along with it is stored, and only then. */
export async function notifyWithin({ read, write }: Transaction, uid: string, notice: Notice): Promise<void> {
  const { title, body = '', action = null, image = null, once = newId() } = notice;
  const path = `users/${uid}/user_notifications/${once}`;
  if (await read(path)) return;
  const person = await read(`users/${uid}`);
  const data = {
    title: wordsFor(person, title),
    body: wordsFor(person, body),
    image,
    seen: false,
    timestamp: Timestamp.now(),
    actions: [],
    action,
  };
  await write({ kind: 'replace', path, data });
}

/** People can have several orders, so the title names what was ordered. Of several services with one code the first counts. */
export async function notifyOfOrder(open: Transaction, order: StoredMap, notice: OrderNotice): Promise<void> {
  const { user_uid: uid, service_code: code = null } = order;
  if (typeof uid !== 'string') return;
  const [service] = await open.query({
    collection: 'services',
    where: [{ key: 'code', is: 'equal', value: code }],
    order: [{ key: 'priority', descending: true }],
    limit: 1,
  });
  const { name_ar: ar, name_en: en = ar } = service?.data ?? {};
  const title = ar ? { ar: `${notice.title.ar}: ${ar}`, en: `${notice.title.en}: ${en}` } : notice.title;
  await notifyWithin(open, uid, { ...notice, title });
}
