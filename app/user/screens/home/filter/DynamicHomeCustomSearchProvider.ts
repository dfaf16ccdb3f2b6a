import { makeAutoObservable, observableRef } from 'mobx';
import type { Attributes } from '#core/models/Attributes.ts';
import type { ListingCategory } from '#core/models/ListingCategory.ts';
import { CategoriesRepo } from '#core/repositories/CategoriesRepo.ts';
import { AsyncData } from '#core/widgets/AsyncData.ts';
import { isReversed, makeAnswersObservable } from '#core/widgets/attributes/answers.ts';
import { appliedFilter, filterRows, isFilled } from './filterRows.ts';

/** State of the filter form. The form opens empty, even if filters are active. */
export class DynamicHomeCustomSearchProvider {
  readonly #close: (filter: Attributes[]) => void;
  readonly categories = new AsyncData(() => CategoriesRepo.instance.getAllCategories());
  selectedCategory: ListingCategory | undefined;
  searchAttributes: Attributes[] = filterRows().map(makeAnswersObservable);

  constructor(close: (filter: Attributes[]) => void) {
    this.#close = close;
    makeAutoObservable(
      this,
      { categories: false, selectedCategory: observableRef, searchAttributes: observableRef },
      { autoBind: true },
    );
  }

  start(): Promise<void> {
    return this.categories.start();
  }

  selectCategory(category: ListingCategory): void {
    this.selectedCategory = category;
    this.searchAttributes = filterRows(category, this.searchAttributes).map(makeAnswersObservable);
  }

  /**
   * Whether any filter besides the category is set. Users do not need this form to search by category alone, because the
   * map has its own button for that.
   */
  get isApplySearchEnabled(): boolean {
    return this.searchAttributes.some(isFilled);
  }

  applySearch(): void {
    if (!this.isApplySearchEnabled || this.searchAttributes.some(isReversed)) return;
    this.#close(appliedFilter(this.searchAttributes, this.selectedCategory));
  }
}
