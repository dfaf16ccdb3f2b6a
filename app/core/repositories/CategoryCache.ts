// Caches all categories for the whole app, so that cards and pages can show the category of an advertisement. Withdrawn
// categories are included, because older advertisements still refer to them.

import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { logFailure } from '../data/logFailure.ts';
import type { Campaign } from '../models/Campaign.ts';
import type { ListingCategory } from '../models/ListingCategory.ts';
import { CategoriesRepo } from './CategoriesRepo.ts';

export class CategoryCache {
  static readonly instance = new CategoryCache();

  /** Absent until the categories are loaded. */
  all: ListingCategory[] | undefined;
  #pendingLoad: Promise<ListingCategory[]> | undefined;
  /** Unknown category codes that have already caused a reload. */
  readonly #reloadedFor = new Set<string>();

  constructor() {
    makeAutoObservable(this, { all: observableRef }, { autoBind: true });
  }

  /** Loads the categories if they are not loaded yet. Throws if loading fails. */
  async load(): Promise<ListingCategory[]> {
    return this.all ?? this.reload();
  }

  /** Like `load`, but only logs a failure. For callers that can work without the categories. */
  async preload(): Promise<void> {
    await this.load().catch((error) => logFailure('categories', error));
  }

  /**
   * Returns the category of an advertisement. If it is unknown, returns undefined and reloads the categories, which
   * updates MobX observers.
   */
  categoryOf({ categoryCode }: Campaign): ListingCategory | undefined {
    const category = this.all?.find(({ code }) => code === categoryCode);
    if (this.all && !category && categoryCode && !this.#reloadedFor.has(categoryCode)) {
      this.#reloadedFor.add(categoryCode);
      void this.reload().catch((error) => {
        logFailure('categories', error);
        this.#reloadedFor.delete(categoryCode);
      });
    }
    return category;
  }

  /** Reloads the categories, for example to calculate fees with the current prices. */
  reload(): Promise<ListingCategory[]> {
    this.#pendingLoad ??= this.fetchAll().finally(() => {
      this.#pendingLoad = undefined;
    });
    return this.#pendingLoad;
  }

  private async fetchAll(): Promise<ListingCategory[]> {
    const categories = await CategoriesRepo.instance.getAllCategoriesIncludingSuspended();
    runInAction(() => {
      this.all = categories;
    });
    return categories;
  }
}
