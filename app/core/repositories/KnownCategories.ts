// The kinds of property, by which cards and pages name theirs. Withdrawn ones are there too: older advertisements still
// belong to them. The whole app shares them.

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
  /** Codes for which they were read anew. */
  readonly #lookedFor = new Set<string>();

  constructor() {
    makeAutoObservable(this, { all: observableRef }, { autoBind: true });
  }

  /** Once. Fails when they cannot be read; the next call tries again. */
  async read(): Promise<ListingCategory[]> {
    return this.all ?? this.readAgain();
  }

  /** For whoever can do without them. */
  async prepare(): Promise<void> {
    await this.read().catch((error) => logFailure('categories', error));
  }

  /** One that the platform has added since is there a moment later. */
  categoryOf({ categoryCode }: Campaign): ListingCategory | undefined {
    const known = this.all?.find(({ code }) => code === categoryCode);
    if (this.all && !known && categoryCode && !this.#lookedFor.has(categoryCode)) {
      this.#lookedFor.add(categoryCode);
      void this.readAgain().catch((error) => {
        logFailure('categories', error);
        this.#lookedFor.delete(categoryCode);
      });
    }
    return known;
  }

  /** As they are now: for whatever money hangs on. */
  readAgain(): Promise<ListingCategory[]> {
    this.#reading ??= this.readNow().finally(() => {
      this.#reading = undefined;
    });
    return this.#reading;
  }

  private async readNow(): Promise<ListingCategory[]> {
    const categories = await CategoriesRepo.instance.getAllCategoriesIncludingSuspended();
    runInAction(() => {
      this.all = categories;
    });
    return categories;
  }
}
