// Chooses the title, picture and details that represent a document in a list.

import { isStoredMap, type Stored, type StoredMap, Timestamp } from '#wire/values.ts';
import type { Language } from '../../../serverPages/language.ts';

const titleKeyPatterns = [/^(full_name|title|name)$/, /name|title/, /number|^text$|^content$/];

export function titleOf(document: StoredMap, language: Language): string | undefined {
  for (const keyPattern of titleKeyPatterns)
    for (const [key, value] of Object.entries(document)) {
      const text = isStoredMap(value) ? value[language] : value;
      if (keyPattern.test(key) && typeof text === 'string' && text.trim()) return text;
    }
  return undefined;
}

export function pictureOf(document: StoredMap): string | undefined {
  for (const [key, value] of Object.entries(document))
    for (const text of [value].flat())
      if (typeof text === 'string' && isSafeUrl(text) && isPicture(key, text)) return text;
  return undefined;
}

/** Whether a URL is that of a picture, judging by the URL itself or by the name of its field. */
export function isPicture(key: string, url: string): boolean {
  return /image|picture|photo|thumb|logo|icon/i.test(key) || /\.(jpe?g|png|webp|svg)($|\?)/i.test(url);
}

/** Returns a few short values that distinguish a document from others in the list. */
export function previewFieldsOf(document: StoredMap): [key: string, value: Stored][] {
  const isShortValue = (value: Stored) =>
    typeof value === 'number' ||
    value instanceof Timestamp ||
    (typeof value === 'string' && value !== '' && value.length < 30 && !isSafeUrl(value));
  return Object.entries(document)
    .filter(([key, value]) => !/^(id|uid|status|full_name|title|name)$/.test(key) && isShortValue(value))
    .slice(0, 4);
}

export function toSafeUrl(value: Stored | undefined): string | undefined {
  return typeof value === 'string' && isSafeUrl(value) ? value : undefined;
}

/** Whether a text is safe to use as a link. Other URLs, such as "javascript:…", could run code. */
export function isSafeUrl(text: string): boolean {
  return /^(https?:\/\/|\/services\/)\S+$/.test(text);
}

export function linkTo(path: string): string {
  return `/console/documents/${path.split('/').map(encodeURIComponent).join('/')}`;
}
