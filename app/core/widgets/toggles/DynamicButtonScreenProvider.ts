import { makeAutoObservable } from 'mobx';

/** Which of a screen's two pages is visible. */
export interface TwoPages {
  readonly currentPage: 0 | 1;
  changeToPage1(): void;
  changeToPage2(): void;
}

/** Stores which page of a two-page screen is visible. */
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
