// The gallery of components, which is not part of the built app. Tests access it through `trial`.

import { runInAction } from 'mobx';
import { createRoot } from 'react-dom/client';
import { type Locale, language } from '#core/localization/language.ts';
import { connectHistory } from '#core/navigation/navigation.ts';
import { App } from '#user/App.tsx';
import { openGallery } from '#user/screens/gallery/GalleryScreen.tsx';

/** Keys without a text. */
const missing = new Set<string>();

/** Changes the language, and from then on records all keys without a text. */
async function speak(locale: Locale): Promise<void> {
  await language.change(locale);
  const texts = new Proxy(language.texts, {
    getOwnPropertyDescriptor(known, key) {
      if (!Object.hasOwn(known, key) && key !== '') missing.add(`${locale}: ${String(key)}`);
      return Reflect.getOwnPropertyDescriptor(known, key);
    },
  });
  runInAction(() => {
    language.texts = texts;
  });
}

export const trial = { speak, missing: () => [...missing] };
Object.assign(window, { trial });

await speak('ar_SA');
openGallery(connectHistory());
createRoot(document.getElementById('app') as HTMLElement).render(<App />);
