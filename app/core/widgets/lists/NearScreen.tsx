import { type ReactNode, useEffect, useRef, useState } from 'react';
import { watchNearness } from './watchNearness.ts';

/**
 * The place of one card in a long list. The card is there only while its place is near the screen, so a list of a
 * thousand costs as much as one of ten. The class name gives the place the least height of a card.
 */
export function NearScreen({ className, children }: { className?: string | undefined; children: ReactNode }) {
  const place = useRef<HTMLDivElement>(null);
  const [isNear, setIsNear] = useState(false);

  useEffect(() => {
    const element = place.current as HTMLElement;
    return watchNearness(element, (near, height) => {
      // The card leaves its height behind, so that nothing moves.
      element.style.minHeight = near ? '' : `${height}px`;
      setIsNear(near);
    });
  }, []);

  return (
    <div ref={place} className={className}>
      {isNear && children}
    </div>
  );
}
