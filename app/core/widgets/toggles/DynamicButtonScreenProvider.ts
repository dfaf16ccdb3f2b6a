import { makeAutoObservable } from 'mobx';

/** Which of a screen's two pages is visible. */
export interface TwoPages {
  readonly currentPage: 0 | 1;
  changeToPage1(): void;
  changeToPage2(): void;
}

/** Each screen with two pages creates its own instance, so that it opens on its first page. */
export class DynamicButtonScreenProvider implements TwoPages {
  currentPage: 0 | 1 = 0;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  changeToPage1(): void {
    this.currentPage = 0;
  }

  changeToPage2(): void {
    this.currentPage = 1;
  }
}
