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
   * Whether the app's first history step was added without a touch. On the back key, browsers may skip such a step and
   * leave the app, even if the user has touched the page since. So `renewStep` adds the step again at the next touch.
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
   * Called when the user touches the page. On the back key, browsers may skip a history step that was added without a
   * touch. If the app's only step is such a step, this method removes it and adds a new one.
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
    // On the back key, browsers may skip history steps that were added without a touch. So without a touch, add no
    // steps, but move forward to those that are left from before the user went back. If there are fewer steps than open
    // screens, several screens share the last step.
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
