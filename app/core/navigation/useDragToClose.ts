import { type RefObject, useEffect, useState } from 'react';
import type { Entry, SheetEdge } from './Entry.ts';
import { watchDrag } from './watchDrag.ts';

/** Minimum speed of a flick, in pixels per second. */
const minFlickSpeed = 600;

/**
 * Closes a sheet when the user flicks it away or drags more than half of it off the screen. Returns how much of the
 * sheet is off the screen, from 0 to 1, or undefined when the sheet is not being dragged.
 */
export function useDragToClose(
  sheet: RefObject<HTMLElement | null>,
  edge: SheetEdge,
  entry: Entry,
): number | undefined {
  const [draggedPart, setDraggedPart] = useState<number>();

  useEffect(() => {
    const element = sheet.current;
    if (!element) return;
    const partOf = (distance: number) => distance / element.offsetHeight;
    return watchDrag(element, {
      edge,
      canStart: () => !entry.isDragDisabled,
      onMove: (distance) => setDraggedPart(partOf(distance)),
      onEnd(distance, speed) {
        if (speed > minFlickSpeed || partOf(distance) > 0.5) entry.close();
        else setDraggedPart(undefined);
      },
    });
  }, [sheet, edge, entry]);

  return draggedPart;
}
