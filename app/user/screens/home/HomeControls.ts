import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { language } from '#core/localization/language.ts';
import type { ListingCategory } from '#core/models/ListingCategory.ts';
import { CategoriesRepo } from '#core/repositories/CategoriesRepo.ts';
import { GoogleMapsRepo } from '#core/repositories/GoogleMapsRepo.ts';
import { logFailure } from '#core/services/logFailure.ts';
import { categoryOf, categoryQuery, isNarrowed, isSpecialCampaign, toggleSpecial } from './HomeQuery.ts';
import type { HomeScreenProvider } from './HomeScreenProvider.ts';
import { openFilter, openSearch } from './openScreens.tsx';

/** The panel over the map, by which people say what they look for, and where. */
export class HomeControls {
  categories: ListingCategory[] | undefined;
  searchText = '';
  /** A place is looked for by its name, or the map is on its way there. */
  isFindingPlace = false;
  private question = 0;

  constructor(private readonly home: HomeScreenProvider) {
    makeAutoObservable<HomeControls, 'home' | 'question'>(
      this,
      { categories: observableRef, home: false, question: false },
      { autoBind: true },
    );
  }

  /** The code of the one that the map shows; empty for all. */
  get category(): string {
    return categoryOf(this.home.query);
  }

  /** There is something for the cross on the filter button to take back. */
  get isNarrowed(): boolean {
    return isNarrowed(this.home.query);
  }

  get isSpecialCampaign(): boolean {
    return isSpecialCampaign(this.home.query);
  }

  async loadCategories(): Promise<void> {
    if (this.categories) return;
    try {
      const categories = await CategoriesRepo.instance.getAllCategories();
      runInAction(() => {
        this.categories = categories;
      });
    } catch (error) {
      logFailure('categories', error);
    }
  }

  chooseCategory(code: string): void {
    this.home.ask(categoryQuery(code));
  }

  showSpecialCampaigns(): void {
    this.home.ask(toggleSpecial(this.home.query));
  }

  clearFilterSearch(): void {
    this.home.ask({});
  }

  async showFilterScreen(): Promise<void> {
    const campaignFilter = await openFilter();
    if (campaignFilter?.length) this.home.ask({ campaignFilter });
  }

  /** By number, phone or code. */
  async onMoreSearchButtonPressed(): Promise<void> {
    this.home.endSelection();
    this.clearSearch();
    const campaignSearch = await openSearch();
    if (campaignSearch) this.home.ask({ campaignSearch });
  }

  updateSearchText(text: string): void {
    this.searchText = text;
  }

  /** Flies to the place that the text names. When it names none, the campaigns that hold its words are shown. */
  async onSearchSubmitted(text: string): Promise<void> {
    const question = ++this.question;
    this.isFindingPlace = true;
    this.home.leaveArea();
    const place = await GoogleMapsRepo.instance.getLocationFromAddress(text, language.code);
    if (question !== this.question) return;
    if (place) await this.home.camera.flyTo({ target: place, zoom: 15 }, { isLocationFocused: true });
    if (question !== this.question) return;
    runInAction(() => {
      this.isFindingPlace = false;
      if (!place) this.home.searchFor(text);
    });
  }

  clearSearch(): void {
    this.question++;
    this.isFindingPlace = false;
    this.searchText = '';
    this.home.searchFor(undefined);
  }
}
