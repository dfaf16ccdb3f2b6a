import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { language } from '../../localization/language.ts';
import { GoogleMapsRepo } from '../../repositories/GoogleMapsRepo.ts';

/** Addresses for the text that stands in a field now. Answers to earlier texts are dropped. */
export class AddressSuggestions {
  found: readonly string[] = [];
  #question = 0;

  constructor() {
    makeAutoObservable(this, { found: observableRef }, { autoBind: true });
  }

  async find(text: string): Promise<void> {
    if (!text.trim()) return this.clear();
    const question = ++this.#question;
    const found = await GoogleMapsRepo.instance.getSuggestion(text, language.code);
    if (question !== this.#question) return;
    runInAction(() => {
      this.found = found;
    });
  }

  clear(): void {
    this.#question++;
    this.found = [];
  }
}
