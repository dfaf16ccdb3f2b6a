/**
 * Resolves once the page is visible: after `pause` milliseconds, or earlier if the user returns to the page. Phones
 * stop the timers of hidden pages.
 */
export function untilSeen({ pause = 0 } = {}): Promise<void> {
  return new Promise((resolve) => {
    const look = () => {
      clearTimeout(timer);
      if (globalThis.document?.hidden) return;
      globalThis.document?.removeEventListener('visibilitychange', look);
      resolve();
    };
    const timer = setTimeout(look, pause);
    globalThis.document?.addEventListener('visibilitychange', look);
  });
}
