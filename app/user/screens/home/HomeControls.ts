import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { logFailure } from '#core/data/logFailure.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { ListingCategory } from '#core/models/ListingCategory.ts';
import { CategoriesRepo } from '#core/repositories/CategoriesRepo.ts';
import type { CategoryChoice } from './CategorySheet.tsx';
import type { FilterChoice } from './FilterButtons.tsx';
import {
  categoryOf,
  categoryQuery,
  type HomeQuery,
  isNarrowed,
  isSpecialCampaign,
  toggleSpecial,
} from './HomeQuery.ts';
import { openFilter } from './openScreens.tsx';

/** The map, or the list. */
interface Asker {
  readonly query: HomeQuery;
  ask(query: HomeQuery): void;
}

/** By category, by filter and by being special: how people narrow down what the map and the list show. */
export class HomeControls implements CategoryChoice, FilterChoice {
  haveCategoriesFailed = false;
  readonly #asker: Asker;

  constructor(
    asker: Asker,
    public categories: ListingCategory[] | undefined = undefined,
  ) {
    this.#asker = asker;
    makeAutoObservable(this, { categories: observableRef }, { autoBind: true });
  }

  /** The code of the one that is asked for; empty for all. */
  get category(): string {
    return categoryOf(this.#asker.query);
  }

  get isNarrowed(): boolean {
    return isNarrowed(this.#asker.query);
  }

  get isSpecialCampaign(): boolean {
    return isSpecialCampaign(this.#asker.query);
  }

  async loadCategories(): Promise<void> {
    if (this.categories) return;
    this.haveCategoriesFailed = false;
    try {
      const categories = await CategoriesRepo.instance.getAllCategories();
      runInAction(() => {
        this.categories = categories;
      });
    } catch (error) {
      logFailure('categories', error);
      runInAction(() => {
        this.haveCategoriesFailed = true;
      });
    }
  }

  categoryOf({ categoryCode }: Campaign): ListingCategory | undefined {
    return this.categories?.find(({ code }) => code === categoryCode);
  }

  chooseCategory(code: string): void {
    this.#asker.ask(categoryQuery(code));
  }

  showSpecialCampaigns(): void {
    this.#asker.ask(toggleSpecial(this.#asker.query));
  }

  clearFilterSearch(): void {
    this.#asker.ask({});
  }

  async showFilterScreen(): Promise<void> {
    const campaignFilter = await openFilter();
    if (campaignFilter?.length) this.#asker.ask({ campaignFilter });
  }
}
