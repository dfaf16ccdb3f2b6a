// The tab's history, counted in steps from the page on which the app was opened. Going back from step 0 leaves the app.

export interface TabHistory {
  readonly step: number;
  /** Path and query string, as shown by the browser. */
  readonly address: string;
  /**
   * Whether the user has touched the page within the last few seconds and since the last move. A browser's back button
   * skips steps that were added without a recent touch, and would leave the app.
   */
  readonly hasRecentGesture: boolean;
  push(address: string): void;
  replace(address: string): void;
  /** Asynchronous: the listener is called when the new step is reached. Only one move may run at a time. */
  move(steps: number): void;
  listen(onMove: () => void, onGesture: () => void): void;
}

/** Some browsers lack the Navigation API. */
const navigation = globalThis.navigation as Navigation | undefined;

class BrowserHistory implements TabHistory {
  /** True after a reload or a return to the page, false if a link or a typed address has opened the app. */
  readonly isReloadOrReturn = Boolean(globalThis.history?.state);
  private hasGestureSinceMove = false;
  /** Length of the tab's history after the last move. Since then it may have grown by navigation inside an iframe. */
  private lengthAfterMove = 0;
  private isMoving = false;
  /** Whether to skip the browser's confirmation dialog, because the page stays open or the user has agreed. */
  private skipsUnloadDialog = false;
  /** The current move must not end at a lower step than this one. */
  private minStep = 0;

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
    // Navigation inside an iframe adds steps to the tab's history, and `history.go` counts them.
    if (!navigation || !target) {
      const stepsInFrames = steps < 0 ? Math.max(0, history.length - this.lengthAfterMove) : 0;
      if (stepsInFrames) this.minStep = this.step + steps;
      history.go(steps - stepsInFrames);
      return;
    }
    const { committed, finished } = navigation.traverseTo(target.key);
    // The promises are rejected if the user navigates before the move has finished. That is not an error.
    void Promise.allSettled([committed, finished]);
  }

  /**
   * Replaces the app with another page. A dialog that closes at the same time starts a history move, which would
   * prevent this, so `leave` waits for the move to finish. It gives up after 3 seconds, because a browser may drop a
   * move and phone calls are started this way too.
   */
  leave(address: string, deadline = performance.now() + 3000): void {
    setTimeout(() => {
      if (this.isMoving && performance.now() < deadline) this.leave(address, deadline);
      else {
        // The phone handles addresses such as `tel:` itself and the page stays open, but the browser announces its end
        // anyway.
        this.skipsUnloadDialog = !address.startsWith('http');
        location.assign(address);
        this.skipsUnloadDialog = false;
      }
    });
  }

  /** For a reload that the user has asked for: skips the browser's question. */
  reload(): void {
    this.skipsUnloadDialog = true;
    location.reload();
  }

  /** Makes the browser ask before the page is closed or reloaded if something would be lost. Not on iPhones. */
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
      // The user had already gone back inside the iframe, so the move went too far. Go forward again.
      const overshoot = this.minStep - this.step;
      this.minStep = 0;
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
