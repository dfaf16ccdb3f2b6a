const observersByScroller = new WeakMap<Element | Document, IntersectionObserver>();
type NearnessListener = (isNear: boolean, height: number) => void;
const listeners = new WeakMap<Element, NearnessListener>();

/**
 * Calls `onChange` when the element comes near the screen and when it moves away again, and passes the element's
 * height. Returns a function that stops the calls.
 */
export function observeNearViewport(element: Element, onChange: NearnessListener): () => void {
  const scroller = scrollerOf(element);
  let observer = observersByScroller.get(scroller);
  if (!observer) {
    observer = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting, boundingClientRect } of entries)
          listeners.get(target)?.(isIntersecting, boundingClientRect.height);
      },
      { root: scroller, rootMargin: '50%' },
    );
    observersByScroller.set(scroller, observer);
  }
  listeners.set(element, onChange);
  observer.observe(element);
  return () => observer.unobserve(element);
}

/** The nearest scrollable ancestor of the element, or the document. */
function scrollerOf({ parentElement: parent }: Element): Element | Document {
  if (!parent) return document;
  return /auto|scroll/.test(getComputedStyle(parent).overflow) ? parent : scrollerOf(parent);
}
