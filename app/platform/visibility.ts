// Whether the page is visible. It is not if it was closed or if another tab or app is in front of it.

export const visibility = {
  get isVisible(): boolean {
    return !globalThis.document?.hidden;
  },

  /** Reports each change until the returned function is called. */
  watch(tell: (isVisible: boolean) => void): () => void {
    let last = visibility.isVisible;
    const see = (isVisible: boolean) => {
      if (isVisible === last) return;
      last = isVisible;
      tell(isVisible);
    };
    const look = () => see(visibility.isVisible);
    // Some browsers fire only `pagehide` when a page closes, and may restore the page later.
    const leave = () => see(false);
    globalThis.document?.addEventListener('visibilitychange', look);
    globalThis.addEventListener?.('pagehide', leave);
    globalThis.addEventListener?.('pageshow', look);
    return () => {
      globalThis.document?.removeEventListener('visibilitychange', look);
      globalThis.removeEventListener?.('pagehide', leave);
      globalThis.removeEventListener?.('pageshow', look);
    };
  },
};
