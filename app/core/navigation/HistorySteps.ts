import { autorun } from 'mobx';
import type { TabHistory } from '#platform/history.ts';
import type { ScreenStack } from './ScreenStack.ts';

/**
 * Keeps the tab's history in step with the stack, and brings the back key to it. The history moves a moment after it is
 * asked to, so this works towards what the stack wants last, by one move at a time.
 */
export class HistorySteps {
  private wanted = { step: 0, address: '/' };
  private at: number;
  private furthest: number;
  private goal: number | undefined;
  private isDue = false;
  /** The only step was added without a touch. The browser's back key may skip such a one, even after a later touch. */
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

  /** Closing one entry and opening the next at once moves nothing. */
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
    // The person's own step back came first, and the move that was asked for is still to come.
    if (this.goal !== undefined && step > this.goal) return;
    this.goal = undefined;
    if (step < expected) this.stack.goBack(expected - step);
    this.settleSoon();
  }

  /** With a touch, a loose step is taken back and added anew. */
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
    // Without a touch, steps are only taken up again. What has no step of its own shares the last one.
    else if (step > this.at && this.furthest > this.at) this.move(Math.min(step, this.furthest));
    else if (address !== this.history.address) this.history.rename(address);
  }

  private move(goal: number): void {
    this.goal = goal;
    this.history.move(goal - this.at);
  }

  private add(): void {
    // A touch may be good for one step only.
    do {
      this.history.add(this.wanted.address);
      this.at += 1;
    } while (this.at < this.wanted.step && this.history.isTouched);
    this.furthest = this.at;
  }
}
