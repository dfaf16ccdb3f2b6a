import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import type { Stored } from '#wire/values.ts';
import type { Page } from '../../data/Page.ts';

/**
 * A long list that is read page by page, and again when the person comes back to the screen; `PagedListView` shows it. It
 * can begin with a first page that is there already.
 * `new PagedList((next) => RatingUserRepo.instance.getReviews({ …, next }))`
 */
export class PagedList<T, Next = Stored[]> {
  items: T[] = [];
  pagesRead = 0;
  hasMore = true;
  /** The latest page has. What was read before stays, and `readMore` tries again. */
  hasFailed = false;
  readonly #read: (next: Next | undefined) => Promise<Page<T, Next>>;
  #next: Next | undefined;
  #reading: Promise<void> | undefined;

  constructor(read: (next: Next | undefined) => Promise<Page<T, Next>>, first?: Page<T, Next>) {
    this.#read = read;
    makeAutoObservable(this, { items: observableRef }, { autoBind: true });
    if (first) this.add(first);
  }

  /** One page at a time: whoever asks while it is on its way waits for it. */
  readMore(): Promise<void> {
    if (!this.#reading && this.hasMore) this.#reading = this.readPage();
    return this.#reading ?? Promise.resolve();
  }

  /**
   * Reads again what was read so far. Its items show until the new ones are all there, and stay when that fails. Answers
   * whether it has worked.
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
    // The person has scrolled on meanwhile.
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
