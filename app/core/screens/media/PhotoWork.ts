import { makeAutoObservable } from 'mobx';
import { sayNotAdded } from './sayNotAdded.ts';

/** Work on photos that a screen waits for. A failure gives a notice, and the screen goes on as it was. */
export class PhotoWork {
  isUnderWay = false;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  async run(action: () => Promise<void>): Promise<void> {
    this.setUnderWay(true);
    try {
      await action();
    } catch {
      sayNotAdded('image');
    }
    this.setUnderWay(false);
  }

  private setUnderWay(isUnderWay: boolean): void {
    this.isUnderWay = isUnderWay;
  }
}
