import { makeAutoObservable, observableRef } from 'mobx';
import { language } from '#core/localization/language.ts';
import { type FoundPlace, GoogleMapsRepo } from '#core/repositories/GoogleMapsRepo.ts';
import type { GeoPoint } from '#wire/values.ts';

/** Text submitted from the search field, and what it turned out to mean. */
export class SubmittedText {
  /**
   * - `lookingUp`: the place lookup is running.
   * - `moving`: the text names a place, and the map is moving there.
   * - `reached`: the map has reached the place.
   * - `searchingCampaigns`: advertisements are searched for the text.
   * - `noMatch`: neither an advertisement nor a place matches the text.
   */
  state: 'lookingUp' | 'moving' | 'reached' | 'searchingCampaigns' | 'noMatch' = 'lookingUp';
  place: FoundPlace | undefined;

  constructor(
    readonly text: string,
    private readonly near: GeoPoint | undefined,
  ) {
    makeAutoObservable(this, { place: observableRef });
  }

  /** Looks up the place named by the text. If several places match, prefers the one in the same city as `near`. */
  findPlace(): Promise<FoundPlace | undefined> {
    return GoogleMapsRepo.instance.getPlaceFromAddress(this.text, language.code, this.near).catch(() => undefined);
  }
}
