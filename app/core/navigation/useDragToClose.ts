import { type RefObject, useEffect, useState } from 'react';
import type { Entry, SheetEdge } from './Entry.ts';
import { watchDrag } from './watchDrag.ts';

/** Minimum speed of a flick, in pixels per second. */
const minFlickSpeed = 600;

/**
 * Lets the user close a sheet by dragging it back to its edge, either with a flick or by more than half of its height.
 * Returns the dragged part of the height, from 0 to 1, or undefined when the sheet is not being dragged.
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
