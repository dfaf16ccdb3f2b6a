import { type ReactNode, useEffect, useRef, useState } from 'react';
import { observeNearViewport } from './observeNearViewport.ts';

interface Props {
  className?: string | undefined;
  /**
   * Renders the card immediately, without waiting for the IntersectionObserver. Set this for cards that are near the
   * screen when the list opens.
   */
  isInitiallyNear?: boolean;
  children: ReactNode;
}

/**
 * Renders a card of a long list only while it is near the screen, so that a list of a thousand cards is as fast as a
 * list of ten. `className` must give the placeholder the minimum height of a card.
 */
export function RenderWhenNear({ className, isInitiallyNear = false, children }: Props) {
  const placeholder = useRef<HTMLDivElement>(null);
  const [isNear, setIsNear] = useState(isInitiallyNear);

  useEffect(() => {
    const element = placeholder.current as HTMLElement;
    return observeNearViewport(element, (near, height) => {
      // The placeholder keeps the height of the removed card, so that the list does not shift.
      element.style.minHeight = near ? '' : `${height}px`;
      setIsNear(near);
    });
  }, []);

  return (
    <div ref={placeholder} className={className}>
      {isNear && children}
    </div>
  );
}
