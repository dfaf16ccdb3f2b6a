// Whether the person sees the page, or has another tab or app before them.

export const visibility = {
  get isVisible(): boolean {
    return !globalThis.document?.hidden;
  },

  /** Tells each change, until the answer is called. */
  watch(tell: (isVisible: boolean) => void): () => void {
    const look = () => tell(visibility.isVisible);
    globalThis.document?.addEventListener('visibilitychange', look);
    return () => globalThis.document?.removeEventListener('visibilitychange', look);
  },
};
