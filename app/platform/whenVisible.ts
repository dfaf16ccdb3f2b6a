/**
 * Resolves after `delayMs` milliseconds if the page stays visible. Otherwise, resolves as soon as the user returns to
 * the page, because phones stop the timers of hidden pages.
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
