// The tab's history, counted in steps from the page on which the app was opened. Going back from step 0 leaves the app.

export interface TabHistory {
  readonly step: number;
  /** Path and query string, as shown by the browser. */
  readonly address: string;
  /**
   * Whether the user has tapped or typed in the last few seconds and not gone back or forward since. If this is false,
   * the browser's back button may skip steps that the app adds now.
   */
  readonly hasRecentGesture: boolean;
  push(address: string): void;
  replace(address: string): void;
  /** Goes back or forward, and then calls `onMove`. Do not start another move before that. */
  move(steps: number): void;
  listen(onMove: () => void, onGesture: () => void): void;
}

/** Some browsers lack the Navigation API. */
const navigation = globalThis.navigation as Navigation | undefined;

class BrowserHistory implements TabHistory {
  /** True after a reload or a return to the page, false if a link or a typed address has opened the app. */
  readonly isReloadOrReturn = Boolean(globalThis.history?.state);
  private hasGestureSinceMove = false;
  /** `history.length` after the app's latest navigation. If it has grown since then, an iframe has added steps. */
  private lengthAfterMove = 0;
  private isMoving = false;
  /** True while the app reloads itself or opens another app, for example to make a call. */
  private skipsUnloadDialog = false;
  /**
   * The step at which the current move back should end. If the move goes back too far, `listen` returns to this step.
   * Only set if the move also has to skip steps that an iframe has added, because no other move can go back too far.
   */
  private targetStep = 0;

  get hasRecentGesture(): boolean {
    return this.hasGestureSinceMove && (navigator.userActivation?.isActive ?? true);
  }

  get step(): number {
    return history.state?.step ?? 0;
  }

  get address(): string {
    return location.pathname + location.search;
  }

  push(address: string): void {
    history.pushState({ step: this.step + 1 }, '', address);
    this.lengthAfterMove = history.length;
  }

  replace(address: string): void {
    history.replaceState({ step: this.step }, '', address);
  }

  move(steps: number): void {
    this.isMoving = true;
    const target = navigation?.entries()[(navigation.currentEntry?.index ?? 0) + steps];
    if (!navigation || !target) {
      // `history.go` also counts steps that an iframe has added. So go back further, by the number of these steps.
      const stepsInFrames = steps < 0 ? Math.max(0, history.length - this.lengthAfterMove) : 0;
      if (stepsInFrames) this.targetStep = this.step + steps;
      history.go(steps - stepsInFrames);
      return;
    }
    const { committed, finished } = navigation.traverseTo(target.key);
    // The promises are rejected if the user navigates before the move has finished. That is not an error.
    void Promise.allSettled([committed, finished]);
  }

  /**
   * Opens another page in place of the app. First waits for a running history move, for example from closing a dialog,
   * because the move would cancel the page load. Waits at most 3 seconds, because some moves never finish.
   */
  leave(address: string, deadline = performance.now() + 3000): void {
    setTimeout(() => {
      if (this.isMoving && performance.now() < deadline) this.leave(address, deadline);
      else {
        // For addresses such as `tel:`, the page stays open, but browsers fire `beforeunload` anyway.
        this.skipsUnloadDialog = !address.startsWith('http');
        location.assign(address);
        this.skipsUnloadDialog = false;
      }
    });
  }

  /** Reloads the page without the browser's confirmation dialog. */
  reload(): void {
    this.skipsUnloadDialog = true;
    location.reload();
  }

  /** Makes the browser ask before a page with unsaved input is closed or reloaded. iPhones do not ask. */
  askBeforeUnload(hasUnsavedInput: () => boolean): void {
    addEventListener('beforeunload', (event) => !this.skipsUnloadDialog && hasUnsavedInput() && event.preventDefault());
  }

  listen(onMove: () => void, onGesture: () => void): void {
    this.lengthAfterMove = history.length;
    for (const eventType of ['pointerup', 'keydown'])
      addEventListener(
        eventType,
        () => {
          this.hasGestureSinceMove = true;
        },
        { capture: true },
      );
    addEventListener('pointerup', onGesture, { capture: true });
    addEventListener('popstate', ({ hasUAVisualTransition }) => {
      this.hasGestureSinceMove = false;
      this.lengthAfterMove = history.length;
      // `move` goes back too far if the user has already gone back inside an iframe. In this case, go forward again.
      const overshoot = this.targetStep - this.step;
      this.targetStep = 0;
      if (overshoot > 0) {
        history.go(overshoot);
        return;
      }
      this.isMoving = false;
      // After a swipe the browser has already animated the way back, so the app skips its own animation.
      document.documentElement.toggleAttribute('data-swiped', hasUAVisualTransition);
      onMove();
    });
  }
}

export const browserHistory = new BrowserHistory();
