import { language } from './language.ts';
import type { TextKey } from './texts/keys.ts';

/** A key written out in the code must be in the table; one that is stored or put together can be any text. */
type Known<Key extends string> = Record<never, never> extends Record<Key, true> ? Key : TextKey;

/**
 * The text of a key in the present language, or the key itself where there is none.
 * Components that call it are observers, so that they follow a change of language.
 */
export function tr<Key extends string>(key: Key & Known<Key>): string {
  return Object.hasOwn(language.texts, key) ? (language.texts[key] as string) : key;
}
