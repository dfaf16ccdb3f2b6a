// The gallery of components, which is not part of the built app. Tests access it through `testPage`.

import { runInAction } from 'mobx';
import { createRoot } from 'react-dom/client';
import { type Locale, language } from '#core/localization/language.ts';
import { connectHistory } from '#core/navigation/navigation.ts';
import { App } from '#user/App.tsx';
import { openGallery } from '#user/screens/gallery/GalleryScreen.tsx';

/** Translation keys that have no text. */
const missingKeys = new Set<string>();

/** Changes the language, and from then on records all keys without a text. */
async function changeLanguage(locale: Locale): Promise<void> {
  await language.change(locale);
  const texts = new Proxy(language.texts, {
    getOwnPropertyDescriptor(known, key) {
      if (!Object.hasOwn(known, key) && key !== '') missingKeys.add(`${locale}: ${String(key)}`);
      return Reflect.getOwnPropertyDescriptor(known, key);
    },
  });
  runInAction(() => {
    language.texts = texts;
  });
}

export const testPage = { changeLanguage, missingKeys: () => [...missingKeys] };
Object.assign(window, { testPage });

await changeLanguage('ar_SA');
openGallery(connectHistory());
createRoot(document.getElementById('app') as HTMLElement).render(<App />);
