const observers = new WeakMap<Element | Document, IntersectionObserver>();
type Teller = (isNear: boolean, height: number) => void;
const tellers = new WeakMap<Element, Teller>();

/**
 * Calls `tell` with the element's height whenever the element comes near the screen or is no longer near. Returns a
 * function that stops the calls.
 */
export function watchNearness(element: Element, tell: Teller): () => void {
  const scroller = scrollerOf(element);
  let observer = observers.get(scroller);
  if (!observer) {
    observer = new IntersectionObserver(
      (changes) => {
        for (const { target, isIntersecting, boundingClientRect } of changes)
          tellers.get(target)?.(isIntersecting, boundingClientRect.height);
      },
      { root: scroller, rootMargin: '50%' },
    );
    observers.set(scroller, observer);
  }
  tellers.set(element, tell);
  observer.observe(element);
  return () => observer.unobserve(element);
}

/** The nearest scrollable ancestor of the element, or the document. */
function scrollerOf({ parentElement: parent }: Element): Element | Document {
  if (!parent) return document;
  return /auto|scroll/.test(getComputedStyle(parent).overflow) ? parent : scrollerOf(parent);
}
