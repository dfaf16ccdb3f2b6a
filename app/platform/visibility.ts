// Whether the user can see the page. The page is hidden while another tab or app is in front of it.

export const visibility = {
  get isVisible(): boolean {
    return !globalThis.document?.hidden;
  },

  /** Reports each change until the returned function is called. */
  watch(onChange: (isVisible: boolean) => void): () => void {
    let wasVisible = visibility.isVisible;
    const report = (isVisible: boolean) => {
      if (isVisible === wasVisible) return;
      wasVisible = isVisible;
      onChange(isVisible);
    };
    const reportVisibility = () => report(visibility.isVisible);
    // Some browsers fire only `pagehide` when a page closes, and may restore the page later.
    const reportHidden = () => report(false);
    globalThis.document?.addEventListener('visibilitychange', reportVisibility);
    globalThis.addEventListener?.('pagehide', reportHidden);
    globalThis.addEventListener?.('pageshow', reportVisibility);
    return () => {
      globalThis.document?.removeEventListener('visibilitychange', reportVisibility);
      globalThis.removeEventListener?.('pagehide', reportHidden);
      globalThis.removeEventListener?.('pageshow', reportVisibility);
    };
  },
};
