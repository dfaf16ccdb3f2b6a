import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import type { Stored } from '#wire/values.ts';
import type { Page } from '../../data/Page.ts';

/**
 * A long list that is loaded page by page and reloaded when the user returns to the screen. Show it with
 * `PagedListView`. If the first page is already known, pass it as `first`.
 *
 * `new PagedList((next) => RatingUserRepo.instance.getReviews({ …, next }))`
 */
export class PagedList<T, Next = Stored[]> {
  items: T[] = [];
  pagesRead = 0;
  hasMore = true;
  /** Whether the last page failed to load. Earlier pages are kept, and `readMore` tries again. */
  hasFailed = false;
  readonly #read: (next: Next | undefined) => Promise<Page<T, Next>>;
  #next: Next | undefined;
  #reading: Promise<void> | undefined;

  constructor(read: (next: Next | undefined) => Promise<Page<T, Next>>, first?: Page<T, Next>) {
    this.#read = read;
    makeAutoObservable(this, { items: observableRef }, { autoBind: true });
    if (first) this.add(first);
  }

  /** Loads the next page. If a page is already loading, the call waits for that one. */
  readMore(): Promise<void> {
    if (!this.#reading && this.hasMore) this.#reading = this.readPage();
    return this.#reading ?? Promise.resolve();
  }

  /**
   * Reloads all pages that have been loaded so far. The old items are kept until all new ones have arrived, or if a
   * request fails. Resolves to whether the reload succeeded.
   */
  async comeBack(): Promise<boolean> {
    await this.#reading;
    const { pagesRead } = this;
    if (pagesRead === 0) {
      await this.readMore();
      return !this.hasFailed;
    }
    const again = new PagedList(this.#read);
    while (again.pagesRead < pagesRead && again.hasMore && !again.hasFailed) await again.readMore();
    if (again.hasFailed) return false;
    // The user has scrolled on and loaded another page in the meantime, so start again.
    if (this.#reading || this.pagesRead !== pagesRead) return this.comeBack();
    runInAction(() => {
      this.items = again.items;
      this.pagesRead = again.pagesRead;
      this.hasMore = again.hasMore;
      this.#next = again.#next;
    });
    return true;
  }

  private async readPage(): Promise<void> {
    this.hasFailed = false;
    const page = await this.#read(this.#next).catch((error): Page<T, Next> => {
      reportCrash(error);
      return { items: [], hasFailed: true };
    });
    this.#reading = undefined;
    this.add(page);
  }

  private add({ items, next, hasFailed = false }: Page<T, Next>): void {
    this.hasFailed = hasFailed;
    if (hasFailed) return;
    this.items = [...this.items, ...items];
    this.pagesRead += 1;
    this.#next = next;
    this.hasMore = next !== undefined;
  }
}
