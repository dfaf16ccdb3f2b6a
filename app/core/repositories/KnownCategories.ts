// The kinds of property, by which cards and pages name theirs. Withdrawn ones are there too: older advertisements still
// belong to them. The whole app reads them once.

import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { logFailure } from '../data/logFailure.ts';
import type { Campaign } from '../models/Campaign.ts';
import type { ListingCategory } from '../models/ListingCategory.ts';
import { CategoriesRepo } from './CategoriesRepo.ts';

export class KnownCategories {
  static readonly instance = new KnownCategories();

  /** Absent until they were read. */
  all: ListingCategory[] | undefined;
  #reading: Promise<ListingCategory[]> | undefined;

  constructor() {
    makeAutoObservable(this, { all: observableRef }, { autoBind: true });
  }

  /** Fails when they cannot be read; the next call tries again. */
  read(): Promise<ListingCategory[]> {
    this.#reading ??= this.readAgain().catch((error) => {
      this.#reading = undefined;
      throw error;
    });
    return this.#reading;
  }

  /** For whoever can do without them. */
  async prepare(): Promise<void> {
    await this.read().catch((error) => logFailure('categories', error));
  }

  categoryOf({ categoryCode }: Campaign): ListingCategory | undefined {
    return this.all?.find(({ code }) => code === categoryCode);
  }

  async readAgain(): Promise<ListingCategory[]> {
    const categories = await CategoriesRepo.instance.getAllCategoriesIncludingSuspended();
    runInAction(() => {
      this.all = categories;
    });
    return categories;
  }
}
