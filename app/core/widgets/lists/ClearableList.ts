import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { save } from '../../services/save.tsx';
import { PagedList } from './PagedList.ts';

/**
 * A list that is read once, when its page opens, and that the person can empty; `PagedListView` shows its `list`, and
 * `ClearButton` empties it.
 */
export class ClearableList<T> {
  list: PagedList<T>;
  readonly #deleteAll: () => Promise<unknown>;

  constructor(read: () => Promise<T[]>, deleteAll: () => Promise<unknown>) {
    this.#deleteAll = deleteAll;
    this.list = new PagedList(async () => ({ items: await read() }));
    makeAutoObservable(this, { list: observableRef }, { autoBind: true });
  }

  get isEmpty(): boolean {
    return this.list.items.length === 0;
  }

  async clear(): Promise<void> {
    if (!(await save(this.#deleteAll))) {
      // A part may be gone.
      void this.list.comeBack();
      return;
    }
    runInAction(() => {
      this.list = new PagedList<T>(async () => ({ items: [] }), { items: [] });
    });
  }
}
