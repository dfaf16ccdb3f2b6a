// The app's current language, and the texts in this language. The default is Arabic, whatever the language of the
// phone. Users can choose English in the app.

import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import { preferences } from '#platform/preferences.ts';
import { applicationType } from '../data/applicationType.ts';

export const locales = ['ar_SA', 'en_US'] as const;
export type Locale = (typeof locales)[number];

/** The native name of each language, so that all users recognize theirs. */
export const languageNames: Record<Locale, string> = { ar_SA: 'العربية', en_US: 'English' };

type Texts = Record<string, string>;

/** The user app and the provider app store their languages separately. */
const localeStorageKey = () => `${applicationType()}_stored_locale` as const;

const loadTexts: Record<Locale, () => Promise<{ default: Texts }>> = {
  ar_SA: () => import('./texts/ar.ts'),
  en_US: () => import('./texts/en.ts'),
};

class Language {
  locale: Locale = 'ar_SA';
  texts: Texts = {};
  #requestedLocale: Locale = this.locale;

  constructor() {
    makeAutoObservable(this, { texts: observableRef }, { autoBind: true });
  }

  /** Two-letter language code, as used in stored documents and by the browser. */
  get code(): 'ar' | 'en' {
    return this.locale === 'ar_SA' ? 'ar' : 'en';
  }

  /**
   * Restores the language that the user chose last. Falls back to Arabic if the texts cannot be loaded. Must be awaited
   * before the first screen is shown.
   */
  async restore(): Promise<void> {
    const isEnglish = /en/.test(preferences.get(localeStorageKey()) ?? '');
    await this.switchTo(isEnglish ? 'en_US' : 'ar_SA').catch((error) => {
      reportCrash(error);
      return this.switchTo('ar_SA');
    });
  }

  /** Switches the app to the language and stores the choice for the next start. */
  async change(locale: Locale): Promise<void> {
    await this.switchTo(locale);
    preferences.set(localeStorageKey(), this.locale);
  }

  /**
   * Loads the texts, and then switches texts and writing direction together. If the user switches again while the texts
   * are being loaded, only the later switch is applied.
   */
  private async switchTo(locale: Locale): Promise<void> {
    this.#requestedLocale = locale;
    const { default: texts } = await loadTexts[locale]();
    if (this.#requestedLocale !== locale) return;
    runInAction(() => {
      this.locale = locale;
      this.texts = texts;
    });
  }
}

export const language = new Language();

export const isArabic = () => language.code === 'ar';
export const isEnglish = () => language.code === 'en';
