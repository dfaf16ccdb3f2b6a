import { type ReactNode, useEffect, useRef, useState } from 'react';
import { watchNearness } from './watchNearness.ts';

interface Props {
  className?: string | undefined;
  /** For a card that is near the screen at first: renders it at once, before the IntersectionObserver has reported. */
  startsNear?: boolean;
  children: ReactNode;
}

/**
 * Renders a card of a long list only while it is near the screen, so that a list of a thousand cards is as fast as a
 * list of ten. `className` must give the placeholder the minimum height of a card.
 */
export function NearScreen({ className, startsNear = false, children }: Props) {
  const placeholder = useRef<HTMLDivElement>(null);
  const [isNear, setIsNear] = useState(startsNear);

  useEffect(() => {
    const element = placeholder.current as HTMLElement;
    return watchNearness(element, (near, height) => {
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
