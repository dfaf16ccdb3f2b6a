// The language that the app speaks, and its texts. Arabic unless the person chose English in the app; the phone's own
// language is never asked.

import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import { preferences } from '#platform/preferences.ts';
import { applicationType } from '../data/applicationType.ts';

export const locales = ['ar_SA', 'en_US'] as const;
export type Locale = (typeof locales)[number];

/** Each by its own name, so that everybody finds theirs. */
export const languageNames: Record<Locale, string> = { ar_SA: 'العربية', en_US: 'English' };

type Texts = Record<string, string>;

/** Each of the two apps has a choice of its own. */
const storedLocale = () => `${applicationType()}_stored_locale` as const;

const loadTexts: Record<Locale, () => Promise<{ default: Texts }>> = {
  ar_SA: () => import('./texts/ar.ts'),
  en_US: () => import('./texts/en.ts'),
};

class Language {
  locale: Locale = 'ar_SA';
  texts: Texts = {};
  #wanted: Locale = this.locale;

  constructor() {
    makeAutoObservable(this, { texts: observableRef }, { autoBind: true });
  }

  /** As documents and the browser name it. */
  get code(): 'ar' | 'en' {
    return this.locale === 'ar_SA' ? 'ar' : 'en';
  }

  /** To be awaited before the first screen shows: the language that the person chose last, if its texts can be had. */
  async restore(): Promise<void> {
    const isEnglish = /en/.test(preferences.get(storedLocale()) ?? '');
    await this.turnTo(isEnglish ? 'en_US' : 'ar_SA').catch((error) => {
      reportCrash(error);
      return this.turnTo('ar_SA');
    });
  }

  /** Turns the whole app to the language, now and at the next start. */
  async change(locale: Locale): Promise<void> {
    await this.turnTo(locale);
    preferences.set(storedLocale(), this.locale);
  }

  /** Texts and direction change together, once the texts are there. Of two quick choices the later one counts. */
  private async turnTo(locale: Locale): Promise<void> {
    this.#wanted = locale;
    const { default: texts } = await loadTexts[locale]();
    if (this.#wanted !== locale) return;
    runInAction(() => {
      this.locale = locale;
      this.texts = texts;
    });
  }
}

export const language = new Language();

export const isArabic = () => language.code === 'ar';
export const isEnglish = () => language.code === 'en';
