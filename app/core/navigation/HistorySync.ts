import { autorun } from 'mobx';
import type { TabHistory } from '#platform/history.ts';
import type { ScreenStack } from './ScreenStack.ts';

/**
 * Keeps the browser history in sync with the stack of screens, and passes the back key on to the stack. Moves in the
 * history are asynchronous, so this class makes one move at a time until the history matches the stack.
 */
export class HistorySync {
  private target = { step: 0, address: '/' };
  private currentStep: number;
  /** The highest step in the browser history. After going back, it is higher than `currentStep`. */
  private furthestStep: number;
  private requestedStep: number | undefined;
  private isSyncScheduled = false;
  /**
   * Whether the only history step was added without a touch. Browsers may skip such a step on the back key, even if the
   * user has touched the page since.
   */
  private isStepSkippable = false;
  private isRenewingStep = false;

  constructor(
    private readonly history: TabHistory,
    private readonly stack: ScreenStack,
  ) {
    this.currentStep = history.step;
    this.furthestStep = history.step;
    history.listen(
      () => this.onHistoryMove(),
      () => this.renewStep(),
    );
    autorun(() => {
      this.target = { step: stack.stepsBack, address: stack.address };
      this.scheduleSync();
    });
  }

  /** Waits for a microtask, so that replacing an entry by another one does not make the browser go back first. */
  private scheduleSync(): void {
    if (this.isSyncScheduled) return;
    this.isSyncScheduled = true;
    queueMicrotask(() => {
      this.isSyncScheduled = false;
      this.sync();
    });
  }

  private onHistoryMove(): void {
    const { step } = this.history;
    const expected = this.requestedStep ?? this.currentStep;
    this.currentStep = step;
    // The user has pressed the back key while the app itself is moving back. Wait until the app's move has ended.
    if (this.requestedStep !== undefined && step > this.requestedStep) return;
    this.requestedStep = undefined;
    if (step < expected) this.stack.goBack(expected - step);
    this.scheduleSync();
  }

  /**
   * Called when the user touches the page. If the app's first history step was added without a touch, removes it and
   * adds it again. Otherwise, the back key could skip it.
   */
  private renewStep(): void {
    if (!this.isStepSkippable || this.requestedStep !== undefined || this.currentStep !== 1) return;
    this.isStepSkippable = false;
    this.isRenewingStep = true;
    this.furthestStep = 0;
    this.moveTo(0);
  }

  private sync(): void {
    if (this.requestedStep !== undefined) return;
    const { step, address } = this.target;
    const isTouched = this.history.hasRecentGesture || this.isRenewingStep;
    this.isRenewingStep = false;
    if (step < this.currentStep) this.moveTo(step);
    else if (step > this.currentStep && (isTouched || this.furthestStep === 0)) {
      this.isStepSkippable = !isTouched;
      this.addSteps();
    }
    // Without a touch, browsers may skip new steps, so only reuse existing forward steps. If there are too few, several
    // entries share the last step.
    else if (step > this.currentStep && this.furthestStep > this.currentStep)
      this.moveTo(Math.min(step, this.furthestStep));
    else if (address !== this.history.address) this.history.replace(address);
  }

  private moveTo(step: number): void {
    this.requestedStep = step;
    this.history.move(step - this.currentStep);
  }

  private addSteps(): void {
    // Some browsers allow only one new history step for each touch. In these browsers, `hasRecentGesture` is false
    // after the first step, so the loop ends.
    do {
      this.history.push(this.target.address);
      this.currentStep += 1;
    } while (this.currentStep < this.target.step && this.history.hasRecentGesture);
    this.furthestStep = this.currentStep;
  }
}
