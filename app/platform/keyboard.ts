/** Reports the height in pixels that the on-screen keyboard covers, immediately and after each change. */
export function watchKeyboard(onChange: (height: number) => void): () => void {
  const viewport = window.visualViewport;
  if (!viewport) return () => {};
  const measure = () => {
    // Pinch zoom makes the visible part of the page smaller too, so the keyboard cannot be measured then.
    const isZoomed = viewport.scale > 1.01;
    onChange(isZoomed ? 0 : Math.max(0, Math.round(window.innerHeight - viewport.offsetTop - viewport.height)));
  };
  measure();
  viewport.addEventListener('resize', measure);
  viewport.addEventListener('scroll', measure);
  return () => {
    viewport.removeEventListener('resize', measure);
    viewport.removeEventListener('scroll', measure);
  };
}
