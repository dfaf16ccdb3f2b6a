import { language } from './language.ts';
import type { TextKey } from './texts/keys.ts';

/**
 * A literal key must exist in the text files, otherwise the code does not compile. Computed and stored keys can be any
 * string. The condition is true for such keys, because `Record<Key, true>` only has required properties for literals.
 */
type CheckedKey<Key extends string> = Record<never, never> extends Record<Key, true> ? Key : TextKey;

/**
 * Returns the text of a key in the current language, or the key itself if it has no text. Components that call `tr`
 * must be observers, so that they render again when the language changes.
 */
export function tr<Key extends string>(key: Key & CheckedKey<Key>): string {
  return Object.hasOwn(language.texts, key) ? (language.texts[key] as string) : key;
}
