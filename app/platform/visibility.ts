// Whether the person sees the page, or has closed it or another tab or app before them.

export const visibility = {
  get isVisible(): boolean {
    return !globalThis.document?.hidden;
  },

  /** Tells each change, until the answer is called. */
  watch(tell: (isVisible: boolean) => void): () => void {
    let last = visibility.isVisible;
    const see = (isVisible: boolean) => {
      if (isVisible === last) return;
      last = isVisible;
      tell(isVisible);
    };
    const look = () => see(visibility.isVisible);
    // Some browsers tell of a page that closes in no other way, and may bring it back.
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
