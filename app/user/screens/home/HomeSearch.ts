import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { language } from '#core/localization/language.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { ListingCategory } from '#core/models/ListingCategory.ts';
import { CategoriesRepo } from '#core/repositories/CategoriesRepo.ts';
import { type FoundPlace, GoogleMapsRepo } from '#core/repositories/GoogleMapsRepo.ts';
import { Reading } from '#core/widgets/Reading.ts';
import {
  categoryOf,
  categoryQuery,
  type HomeQuery,
  isNarrowed,
  isSearch,
  isSpecialCampaign,
  namesHits,
  toggleSpecial,
} from './HomeQuery.ts';
import { openFilter, openSearch } from './openScreens.tsx';

/** What somebody looks for. The map and the list each have one and follow it; it knows neither. */
export class HomeSearch {
  query: HomeQuery;
  /** In the search field. */
  words = '';
  /** The one that the words name, until it is reached. */
  place: FoundPlace | undefined;
  /** A place is looked for, or on its way to be shown. */
  isFindingPlace = false;
  readonly categories: Reading<ListingCategory[]>;
  /** What was shown before something was searched for. */
  #before: HomeQuery = {};
  #question = 0;

  constructor(
    query: HomeQuery = {},
    categories: Reading<ListingCategory[]> = new Reading(() => CategoriesRepo.instance.getAllCategories()),
  ) {
    this.query = query;
    this.categories = categories;
    makeAutoObservable(this, { query: observableRef, place: observableRef, categories: false }, { autoBind: true });
  }

  /** The categories are there, or asked for again. */
  loadCategories(): void {
    if (!this.categories.value) void this.categories.start();
  }

  /** The code of the one that is asked for; empty for all. */
  get category(): string {
    return categoryOf(this.query);
  }

  get isNarrowed(): boolean {
    return isNarrowed(this.query);
  }

  get isSpecialCampaign(): boolean {
    return isSpecialCampaign(this.query);
  }

  categoryOf({ categoryCode }: Campaign): ListingCategory | undefined {
    return this.categories.value?.find(({ code }) => code === categoryCode);
  }

  /** Something else is looked for. The field shows that, and not its former words. */
  ask(query: HomeQuery): void {
    this.stopFindingPlace();
    if (!isSearch(this.query)) this.#before = this.query;
    this.query = query;
    this.words = query.text ?? '';
  }

  chooseCategory(code: string): void {
    this.ask(categoryQuery(code));
  }

  showSpecialCampaigns(): void {
    this.ask(toggleSpecial(this.query));
  }

  clearFilterSearch(): void {
    this.ask({});
  }

  async showFilterScreen(): Promise<void> {
    const campaignFilter = await openFilter();
    if (campaignFilter?.length) this.ask({ campaignFilter });
  }

  /** By number, phone or code. */
  async onMoreSearchButtonPressed(): Promise<void> {
    this.updateSearchText('');
    const campaignSearch = await openSearch();
    if (campaignSearch) this.ask({ campaignSearch });
  }

  /** Nobody looks for words that were taken out of the field. */
  updateSearchText(text: string): void {
    this.words = text;
    if (text) return;
    this.stopFindingPlace();
    if (this.query.text !== undefined) this.takeBack();
  }

  /** Looks for the place that the words name. When they name none, the campaigns that hold them are looked for. */
  async findPlace(words: string): Promise<void> {
    this.stopFindingPlace();
    const question = this.#question;
    this.words = words;
    this.isFindingPlace = true;
    // Without an answer too, their advertisements may be found.
    const place = await GoogleMapsRepo.instance.getPlaceFromAddress(words, language.code).catch(() => undefined);
    runInAction(() => {
      if (question !== this.#question) return;
      if (place) this.place = place;
      else this.ask({ campaignFilter: this.query.campaignFilter, text: words });
    });
  }

  /** The place is reached, or the person has turned to something else, from which a late answer would take them away. */
  stopFindingPlace(): void {
    this.#question++;
    this.place = undefined;
    this.isFindingPlace = false;
  }

  /** Ends a search for what can lie anywhere. What narrows down an area stays. */
  leave(): void {
    this.stopFindingPlace();
    this.words = '';
    if (namesHits(this.query)) this.takeBack();
  }

  /** Ends the search. Its words stay in the field, to be mended. */
  takeBack(): void {
    this.query = this.#before;
  }
}
