import { makeAutoObservable, runInAction } from 'mobx';
import { language } from '#core/localization/language.ts';
import { GoogleMapsRepo } from '#core/repositories/GoogleMapsRepo.ts';
import type { HomeCamera } from './HomeCamera.ts';
import type { HomeQuery } from './HomeQuery.ts';
import { openSearch } from './openScreens.tsx';
import type { Selection } from './Selection.ts';

/** The map over which the field lies. */
interface SearchedMap {
  readonly camera: Pick<HomeCamera, 'flyTo' | 'showPlace'>;
  readonly selection: Pick<Selection, 'end'>;
  leaveArea(): void;
  searchFor(text: string | undefined): void;
  ask(query: HomeQuery): void;
}

/** The field over the map, in which people type a place, or words of an advertisement. */
export class TextSearch {
  searchText = '';
  /** A place is looked for by its name, or the map is on its way there. */
  isFindingPlace = false;
  #question = 0;
  readonly #home: SearchedMap;

  constructor(home: SearchedMap) {
    this.#home = home;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  updateSearchText(text: string): void {
    this.searchText = text;
  }

  /** Flies to the place that the text names. When it names none, the campaigns that hold its words are shown. */
  async onSearchSubmitted(text: string): Promise<void> {
    const question = ++this.#question;
    this.isFindingPlace = true;
    this.#home.leaveArea();
    const place = await GoogleMapsRepo.instance.getPlaceFromAddress(text, language.code);
    if (question !== this.#question) return;
    if (place?.bounds) await this.#home.camera.showPlace(place.bounds);
    else if (place) await this.#home.camera.flyTo({ target: place.point, zoom: 15 }, { isLocationFocused: true });
    if (question !== this.#question) return;
    runInAction(() => {
      this.isFindingPlace = false;
      if (!place) this.#home.searchFor(text);
    });
  }

  /** The person has turned to something else, from which a late answer would pull the map away. */
  stopFindingPlace(): void {
    this.#question++;
    this.isFindingPlace = false;
  }

  clearSearch(): void {
    this.stopFindingPlace();
    this.searchText = '';
    this.#home.searchFor(undefined);
  }

  /** By number, phone or code. */
  async onMoreSearchButtonPressed(): Promise<void> {
    this.#home.selection.end();
    this.clearSearch();
    const campaignSearch = await openSearch();
    if (campaignSearch) this.#home.ask({ campaignSearch });
  }
}
