import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import type { Stored } from '#wire/values.ts';
import type { Page } from '../../services/Page.ts';

/**
 * A long list that is read page by page; `NextPage` at its lower end asks for them. It can begin with a first page that
 * is there already.
 * `new PagedList((next) => RatingUserRepo.instance.getReviews({ …, next }))`
 */
export class PagedList<T, Next = Stored[]> {
  items: T[] = [];
  pagesRead = 0;
  hasMore = true;
  hasFailed = false;
  private isReading = false;
  #next: Next | undefined;
  readonly #read: (next: Next | undefined) => Promise<Page<T, Next>>;

  constructor(read: (next: Next | undefined) => Promise<Page<T, Next>>, first?: Page<T, Next>) {
    this.#read = read;
    makeAutoObservable(this, { items: observableRef }, { autoBind: true });
    if (first) this.add(first);
  }

  async readMore(): Promise<void> {
    if (this.isReading || !this.hasMore) return;
    this.isReading = true;
    this.hasFailed = false;
    try {
      const page = await this.#read(this.#next);
      runInAction(() => {
        this.add(page);
        this.isReading = false;
      });
    } catch {
      runInAction(() => {
        this.hasFailed = true;
        this.isReading = false;
      });
    }
  }

  private add({ items, next }: Page<T, Next>): void {
    this.items = [...this.items, ...items];
    this.pagesRead += 1;
    this.#next = next;
    this.hasMore = next !== undefined;
  }
}
