import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import type { Page } from '#core/services/Page.ts';
import type { Stored } from '#wire/values.ts';

/**
 * A long list that is read page by page; `NextPage` at its lower end asks for them.
 * `new PagedList((next) => RatingUserRepo.instance.getReviews({ …, next }))`
 */
export class PagedList<T, Next = Stored[]> {
  items: T[] = [];
  pagesRead = 0;
  hasMore = true;
  hasFailed = false;
  private isReading = false;
  private next: Next | undefined;

  constructor(private readonly read: (next: Next | undefined) => Promise<Page<T, Next>>) {
    makeAutoObservable<this, 'read' | 'next'>(
      this,
      { items: observableRef, read: false, next: false },
      { autoBind: true },
    );
  }

  async readMore(): Promise<void> {
    if (this.isReading || !this.hasMore) return;
    this.isReading = true;
    this.hasFailed = false;
    try {
      const { items, next } = await this.read(this.next);
      runInAction(() => {
        this.items = [...this.items, ...items];
        this.pagesRead += 1;
        this.next = next;
        this.hasMore = next !== undefined;
        this.isReading = false;
      });
    } catch {
      runInAction(() => {
        this.hasFailed = true;
        this.isReading = false;
      });
    }
  }
}
