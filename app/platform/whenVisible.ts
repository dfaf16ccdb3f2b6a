/**
 * Resolves when `delayMs` milliseconds have passed and the page is visible. If the user returns to the page, resolves
 * immediately, because phones stop the timers of hidden pages.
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
