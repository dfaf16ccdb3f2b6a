import { makeAutoObservable, observableRef } from 'mobx';
import { language } from '#core/localization/language.ts';
import { type FoundPlace, GoogleMapsRepo } from '#core/repositories/GoogleMapsRepo.ts';
import type { GeoPoint } from '#wire/values.ts';

/** Words that were sent from the search field, and what comes of them. */
export class SentWords {
  /** They are asked for a place, lead to it, have led there, stand in campaigns, or in none. */
  state: 'asked' | 'leading' | 'there' | 'searched' | 'unknown' = 'asked';
  /** The one that they name, or may name. */
  place: FoundPlace | undefined;

  constructor(
    readonly text: string,
    private readonly near: GeoPoint | undefined,
  ) {
    makeAutoObservable(this, { place: observableRef });
  }

  /** Among places of one name it is the one in the city where the person looks. None when nobody answers. */
  findPlace(): Promise<FoundPlace | undefined> {
    return GoogleMapsRepo.instance.getPlaceFromAddress(this.text, language.code, this.near).catch(() => undefined);
  }
}
