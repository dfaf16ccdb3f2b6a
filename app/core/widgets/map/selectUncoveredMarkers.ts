import type { MapMarker } from './mapTypes.ts';

/** Side of a grid cell in CSS pixels. The overlap of pictures is measured in grid cells. */
const cellSize = 6;

/**
 * Selects the markers to draw when there are too many to show them all. It begins with the marker that is drawn on top,
 * and drops each marker whose picture is more than half covered by markers already selected. Overlap is calculated from
 * world coordinates, not screen coordinates, so the selection stays the same while the user pans the map.
 */
export function selectUncoveredMarkers(markers: readonly MapMarker[], zoom: number): Set<MapMarker> {
  const worldCells = (512 * 2 ** zoom) / cellSize;
  const takenCells = new Set<number>();
  const selected = new Set<MapMarker>();
  for (const marker of markers.toReversed()) {
    const cells = cellsOf(marker, worldCells);
    const covered = cells.filter((cell) => takenCells.has(cell)).length;
    if (covered * 2 > cells.length) continue;
    selected.add(marker);
    for (const cell of cells) takenCells.add(cell);
  }
  return selected;
}

function cellsOf(
  { position, picture, anchor: [anchorX, anchorY] = [0.5, 1] }: MapMarker,
  worldCells: number,
): number[] {
  const sine = Math.sin((position.latitude * Math.PI) / 180);
  const x = (position.longitude / 360 + 0.5) * worldCells;
  const y = (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * worldCells;
  const left = Math.round(x - (anchorX * picture.width) / cellSize);
  const top = Math.round(y - (anchorY * picture.height) / cellSize);
  const cells: number[] = [];
  for (let row = 0; row * cellSize < picture.height; row++)
    for (let column = 0; column * cellSize < picture.width; column++)
      cells.push((top + row) * Math.ceil(worldCells) + left + column);
  return cells;
}
