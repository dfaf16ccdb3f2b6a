/** Reports how much of the page's lower part the on-screen keyboard covers, in pixels, now and after each change. */
export function watchKeyboard(tell: (height: number) => void): () => void {
  const view = window.visualViewport;
  if (!view) return () => {};
  const measure = () => {
    // Pinch zoom makes the visible part of the page smaller too.
    const isZoomed = view.scale > 1.01;
    tell(isZoomed ? 0 : Math.max(0, Math.round(window.innerHeight - view.offsetTop - view.height)));
  };
  measure();
  view.addEventListener('resize', measure);
  view.addEventListener('scroll', measure);
  return () => {
    view.removeEventListener('resize', measure);
    view.removeEventListener('scroll', measure);
  };
}
