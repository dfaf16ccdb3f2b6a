import { type ReactNode, useEffect, useRef, useState } from 'react';
import { watchNearness } from './watchNearness.ts';

interface Props {
  className?: string | undefined;
  /** The card is known to be near at first, and does not wait until the browser has found out. */
  startsNear?: boolean;
  children: ReactNode;
}

/**
 * The place of one card in a long list. The card is there only while its place is near the screen, so a list of a
 * thousand costs as much as one of ten. Its class gives the place the height that a card has at least.
 */
export function NearScreen({ className, startsNear = false, children }: Props) {
  const place = useRef<HTMLDivElement>(null);
  const [isNear, setIsNear] = useState(startsNear);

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
