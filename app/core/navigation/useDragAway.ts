import { type RefObject, useEffect, useState } from 'react';
import type { Entry, SheetEdge } from './Entry.ts';
import { watchDrag } from './watchDrag.ts';

/** Pixels in a second from which on a movement is a flick. */
const flick = 600;

/**
 * Lets a finger draw a sheet back to the edge that it came from, and closes it after a flick or from its half on. Gives
 * how much of its height it is drawn away, or nothing while no finger holds it.
 */
export function useDragAway(sheet: RefObject<HTMLElement | null>, edge: SheetEdge, entry: Entry): number | undefined {
  const [drawn, setDrawn] = useState<number>();

  useEffect(() => {
    const element = sheet.current;
    if (!element) return;
    const partOf = (distance: number) => distance / element.offsetHeight;
    return watchDrag(element, {
      towards: edge,
      canStart: () => !entry.isFixed,
      onMove: (distance) => setDrawn(partOf(distance)),
      onEnd(distance, speed) {
        if (speed > flick || partOf(distance) > 0.5) entry.close();
        else setDrawn(undefined);
      },
    });
  }, [sheet, edge, entry]);

  return drawn;
}
