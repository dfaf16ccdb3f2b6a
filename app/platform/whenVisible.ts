/**
 * Resolves after `delayMs` milliseconds or, if the page is hidden at that time, when the user returns to it. Returning
 * earlier ends the delay immediately, because phones stop the timers of hidden pages.
 */
export function whenVisible({ delayMs = 0 } = {}): Promise<void> {
  return new Promise((resolve) => {
    const resolveIfVisible = () => {
      clearTimeout(timer);
      if (globalThis.document?.hidden) return;
      globalThis.document?.removeEventListener('visibilitychange', resolveIfVisible);
      resolve();
    };
    const timer = setTimeout(resolveIfVisible, delayMs);
    globalThis.document?.addEventListener('visibilitychange', resolveIfVisible);
  });
}
