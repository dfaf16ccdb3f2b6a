import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { save } from '../../services/save.tsx';
import { PagedList } from './PagedList.ts';

/**
 * A list that is loaded once, when its screen opens, and that the user can clear. Show its `pagedList` with
 * `PagedListView`, and add a `ClearButton`.
 */
export class ClearableList<T> {
  pagedList: PagedList<T>;
  readonly #deleteAll: () => Promise<unknown>;

  constructor(read: () => Promise<T[]>, deleteAll: () => Promise<unknown>) {
    this.#deleteAll = deleteAll;
    this.pagedList = new PagedList(async () => ({ items: await read() }));
    makeAutoObservable(this, { pagedList: observableRef }, { autoBind: true });
  }

  get isEmpty(): boolean {
    return this.pagedList.items.length === 0;
  }

  async clear(): Promise<void> {
    if (!(await save(this.#deleteAll))) {
      // Some items may have been deleted before the failure, so the list is reloaded.
      void this.pagedList.reload();
      return;
    }
    runInAction(() => {
      this.pagedList = new PagedList<T>(async () => ({ items: [] }), { items: [] });
    });
  }
}
