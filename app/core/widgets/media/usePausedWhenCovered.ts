import { type RefObject, useEffect } from 'react';
import { useEntry } from '../../navigation/EntryContext.ts';

/** Pauses audio or video while another screen covers this one. The calling component must be an observer. */
export function usePausedWhenCovered(media: RefObject<HTMLMediaElement | null>): void {
  const { isCovered } = useEntry();
  useEffect(() => {
    if (isCovered) media.current?.pause();
  }, [media, isCovered]);
}
