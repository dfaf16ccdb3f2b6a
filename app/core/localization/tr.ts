import { language } from './language.ts';
import type { TextKey } from './texts/keys.ts';

/** Literal keys must exist in the text files. Keys of type `string` are not checked. */
type CheckedKey<Key extends string> = string extends Key ? Key : TextKey;

/**
 * Returns the text of a key in the current language, or the key itself if it has no text. Components that call `tr`
 * must be observers, so that they render again when the language changes.
 */
export function tr<Key extends string>(key: Key & CheckedKey<Key>): string {
  return Object.hasOwn(language.texts, key) ? (language.texts[key] as string) : key;
}
