import { autorun } from 'mobx';
import type { TabHistory } from '#platform/history.ts';
import type { ScreenStack } from './ScreenStack.ts';

/**
 * Keeps the browser history in sync with the stack, and passes the back key on to the stack. The history moves
 * asynchronously, so this class makes one move at a time towards the latest state of the stack.
 */
export class HistorySteps {
  private wanted = { step: 0, address: '/' };
  private at: number;
  private furthest: number;
  private goal: number | undefined;
  private isDue = false;
  /** Whether the only step was added without a touch. The back key may skip such a step, even after a later touch. */
  private isLoose = false;
  private isRenewing = false;

  constructor(
    private readonly history: TabHistory,
    private readonly stack: ScreenStack,
  ) {
    this.at = history.step;
    this.furthest = history.step;
    history.listen(
      () => this.moved(),
      () => this.renew(),
    );
    autorun(() => {
      this.wanted = { step: stack.stepsBack, address: stack.address };
      this.settleSoon();
    });
  }

  /** Waits for a microtask, so that closing an entry and immediately opening another one does not move the history. */
  private settleSoon(): void {
    if (this.isDue) return;
    this.isDue = true;
    queueMicrotask(() => {
      this.isDue = false;
      this.settle();
    });
  }

  private moved(): void {
    const { step } = this.history;
    const expected = this.goal ?? this.at;
    this.at = step;
    // This was the user's own step back. The requested move is still pending.
    if (this.goal !== undefined && step > this.goal) return;
    this.goal = undefined;
    if (step < expected) this.stack.goBack(expected - step);
    this.settleSoon();
  }

  /** Called on a touch: removes a loose step and adds it again, so that the back key no longer skips it. */
  private renew(): void {
    if (!this.isLoose || this.goal !== undefined || this.at !== 1) return;
    this.isLoose = false;
    this.isRenewing = true;
    this.furthest = 0;
    this.move(0);
  }

  private settle(): void {
    if (this.goal !== undefined) return;
    const { step, address } = this.wanted;
    const isTouched = this.history.isTouched || this.isRenewing;
    this.isRenewing = false;
    if (step < this.at) this.move(step);
    else if (step > this.at && (isTouched || this.furthest === 0)) {
      this.isLoose = !isTouched;
      this.add();
    }
    // Without a touch, only existing forward steps are reused. Entries without their own step share the last one.
    else if (step > this.at && this.furthest > this.at) this.move(Math.min(step, this.furthest));
    else if (address !== this.history.address) this.history.rename(address);
  }

  private move(goal: number): void {
    this.goal = goal;
    this.history.move(goal - this.at);
  }

  private add(): void {
    // Some browsers allow only one new step for each touch.
    do {
      this.history.add(this.wanted.address);
      this.at += 1;
    } while (this.at < this.wanted.step && this.history.isTouched);
    this.furthest = this.at;
  }
}
