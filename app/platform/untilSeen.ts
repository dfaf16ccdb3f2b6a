/**
 * Resolves while the person sees the page: after the pause, or as soon as they come back to it. Phones stop the timers of
 * hidden pages.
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
