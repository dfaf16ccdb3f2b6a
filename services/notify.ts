// Notifications: documents that a person finds in their list. Their count and the push follow by themselves.

import { type StoredMap, Timestamp } from '#wire/values.ts';
import type { Services } from './Services.ts';

/** In both languages, of which the person gets their own; or as somebody wrote it. */
export type Words = { ar: string; en: string } | string;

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

/** In the language of their app. */
export function wordsFor(person: StoredMap | undefined, words: Words): string {
  return typeof words === 'string' ? words : words[person?.user_app_language === 'en' ? 'en' : 'ar'];
}

export async function notify({ documents }: Services, uid: string, notice: Notice): Promise<void> {
  const { title, body = '', action = null, image = null, once = documents.newId() } = notice;
  const path = `users/${uid}/user_notifications/${once}`;
  await documents.transaction(async ({ read, write }) => {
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
  });
}
