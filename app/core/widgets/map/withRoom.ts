import type { MapMarker } from './mapTypes.ts';

/** Side of a grid cell in CSS pixels. The overlap of pictures is measured in grid cells. */
const square = 6;

/**
 * Selects the markers to draw when there are too many to show them all. It goes through them from top to bottom and
 * drops each marker whose picture is more than half covered by markers already selected. Overlap is calculated from
 * world coordinates, not screen coordinates, so the selection stays the same while the user pans the map.
 */
export function withRoom(markers: readonly MapMarker[], zoom: number): Set<MapMarker> {
  const world = (512 * 2 ** zoom) / square;
  const taken = new Set<number>();
  const free = new Set<MapMarker>();
  for (const marker of markers.toReversed()) {
    const squares = squaresOf(marker, world);
    const covered = squares.filter((place) => taken.has(place)).length;
    if (covered * 2 > squares.length) continue;
    free.add(marker);
    for (const place of squares) taken.add(place);
  }
  return free;
}

function squaresOf({ position, picture, anchor: [across, down] = [0.5, 1] }: MapMarker, world: number): number[] {
  const sine = Math.sin((position.latitude * Math.PI) / 180);
  const x = (position.longitude / 360 + 0.5) * world;
  const y = (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * world;
  const left = Math.round(x - (across * picture.width) / square);
  const top = Math.round(y - (down * picture.height) / square);
  const squares: number[] = [];
  for (let row = 0; row * square < picture.height; row++)
    for (let column = 0; column * square < picture.width; column++)
      squares.push((top + row) * Math.ceil(world) + left + column);
  return squares;
}
