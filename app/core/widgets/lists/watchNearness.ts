const observers = new WeakMap<Element | Document, IntersectionObserver>();
type Teller = (isNear: boolean, height: number) => void;
const tellers = new WeakMap<Element, Teller>();

/** Tells when an element comes near the screen and when it is far again, and how high it is. Answers how to stop. */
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

/** What scrolls the element, or else the whole page. */
function scrollerOf({ parentElement: parent }: Element): Element | Document {
  if (!parent) return document;
  return /auto|scroll/.test(getComputedStyle(parent).overflow) ? parent : scrollerOf(parent);
}
