import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import type { Stored } from '#wire/values.ts';
import type { Page } from '../../data/Page.ts';

/**
 * A long list that is loaded page by page and reloaded when the user returns to the screen. Show it with
 * `PagedListView`. If the first page is already known, pass it as `firstPage`.
 *
 * `new PagedList((next) => RatingUserRepo.instance.getReviews({ …, next }))`
 */
export class PagedList<T, Next = Stored[]> {
  items: T[] = [];
  loadedPageCount = 0;
  hasMore = true;
  /** Whether the next page failed to load. Calling `loadMore` tries again. */
  hasFailed = false;
  readonly #fetchPage: (next: Next | undefined) => Promise<Page<T, Next>>;
  #cursor: Next | undefined;
  #pendingLoad: Promise<void> | undefined;

  constructor(fetchPage: (next: Next | undefined) => Promise<Page<T, Next>>, firstPage?: Page<T, Next>) {
    this.#fetchPage = fetchPage;
    makeAutoObservable(this, { items: observableRef }, { autoBind: true });
    if (firstPage) this.appendPage(firstPage);
  }

  /** Loads the next page. If a page is already loading, the call waits for that one. */
  loadMore(): Promise<void> {
    if (!this.#pendingLoad && this.hasMore) this.#pendingLoad = this.loadNextPage();
    return this.#pendingLoad ?? Promise.resolve();
  }

  /**
   * Reloads all pages that have been loaded so far. The old items stay until all pages have arrived, and also if a
   * request fails. Resolves to true if the reload succeeded.
   */
  async reload(): Promise<boolean> {
    await this.#pendingLoad;
    const { loadedPageCount } = this;
    if (loadedPageCount === 0) {
      await this.loadMore();
      return !this.hasFailed;
    }
    const reloaded = new PagedList(this.#fetchPage);
    while (reloaded.loadedPageCount < loadedPageCount && reloaded.hasMore && !reloaded.hasFailed)
      await reloaded.loadMore();
    if (reloaded.hasFailed) return false;
    // The user has scrolled on and loaded another page in the meantime, so start again.
    if (this.#pendingLoad || this.loadedPageCount !== loadedPageCount) return this.reload();
    runInAction(() => {
      this.items = reloaded.items;
      this.loadedPageCount = reloaded.loadedPageCount;
      this.hasMore = reloaded.hasMore;
      this.#cursor = reloaded.#cursor;
    });
    return true;
  }

  private async loadNextPage(): Promise<void> {
    this.hasFailed = false;
    const page = await this.#fetchPage(this.#cursor).catch((error): Page<T, Next> => {
      reportCrash(error);
      return { items: [], hasFailed: true };
    });
    this.#pendingLoad = undefined;
    this.appendPage(page);
  }

  private appendPage({ items, next, hasFailed = false }: Page<T, Next>): void {
    this.hasFailed = hasFailed;
    if (hasFailed) return;
    this.items = [...this.items, ...items];
    this.loadedPageCount += 1;
    this.#cursor = next;
    this.hasMore = next !== undefined;
  }
}
