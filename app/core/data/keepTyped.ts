// Phones throw a page away while its person looks something up in another app. What they have typed until then is kept in the
// tab, whatever a form asks for, but for files and choices from a list.

import { tabPreferences } from '#platform/preferences.ts';
import { visibility } from '#platform/visibility.ts';
import { decodeMap } from '#wire/encoding.ts';
import { AuthService } from './AuthService.ts';
import { plainOf } from './plainOf.ts';
import { chooseId } from './storeOnce.ts';

interface Form {
  holder: object;
  isBegun: () => boolean;
}

const forms = new Map<string, Form>();
/** Of the page before this one, until their form is opened again. */
const left = new Map(Object.entries(tabPreferences.get('typed_answers') ?? {}));
const keyOf = (about: string) => `${AuthService.instance.currentUserUid()} ${about}`;

visibility.watch(() => {
  const begun = [...forms].filter(([, { isBegun }]) => isBegun());
  const typed = begun.map(([key, { holder }]) => [key, { id: chooseId(holder), values: plainOf(holder) }] as const);
  const own = [...left, ...typed].filter(([key]) => key.startsWith(keyOf('')));
  tabPreferences.set('typed_answers', Object.fromEntries(own));
});

/**
 * From here on `holder` is what people fill in about something. It takes on what this person had typed there on a page that
 * is gone, and answers whether there was any. A record that may have been sent from there makes no second document.
 */
export function keepTyped(about: string, holder: object, isBegun: () => boolean): boolean {
  const key = keyOf(about);
  const found = left.get(key);
  if (found) {
    Object.assign(holder, decodeMap(found.values));
    chooseId(holder, found.id);
  }
  left.delete(key);
  forms.set(key, { holder, isBegun });
  return found !== undefined;
}
