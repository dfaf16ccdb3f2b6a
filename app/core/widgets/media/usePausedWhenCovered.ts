import { type RefObject, useEffect } from 'react';
import { useEntry } from '../../navigation/EntryContext.ts';

/** Nobody wants to hear what plays beneath another screen. For observers. */
export function usePausedWhenCovered(media: RefObject<HTMLMediaElement | null>): void {
  const { isCovered } = useEntry();
  useEffect(() => {
    if (isCovered) media.current?.pause();
  }, [media, isCovered]);
}
