// Geometry of the strokes that the user draws on the map.

/** In CSS pixels from the upper left corner of the map. */
export interface StrokePoint {
  x: number;
  y: number;
}

/** Maximum distance between two consecutive points. A finger cannot move faster, so larger jumps are errors. */
const maxStep = 80;
/** Minimum area of a shape in square pixels. Smaller shapes are accidental touches. */
const minArea = 400;
/** Maximum number of corners. More would not make the area noticeably more exact. */
const maxCorners = 200;

/** Returns the stroke with the new points appended. Leaves out errors: points too far from the previous point. */
export function extendStroke(stroke: StrokePoint[], points: StrokePoint[]): StrokePoint[] {
  const extended = [...stroke];
  for (const point of points) {
    const last = extended.at(-1) ?? point;
    if (Math.hypot(point.x - last.x, point.y - last.y) <= maxStep) extended.push(point);
  }
  return extended;
}

/** Returns the corners of the area that a stroke encloses. Empty for a dot or a line. */
export function simplifyOutline(stroke: StrokePoint[], limit = maxCorners): StrokePoint[] {
  if (areaOf(stroke) < minArea) return [];
  const corners = [...stroke];
  while (corners.length > limit) corners.splice(indexOfFlattestCorner(corners), 1);
  return corners;
}

/** Returns the index of the corner that changes the shape least when it is removed. */
function indexOfFlattestCorner(corners: StrokePoint[]): number {
  let flattest = 0;
  let smallestArea = Number.POSITIVE_INFINITY;
  for (let index = 1; index < corners.length - 1; index++) {
    const area = areaOf(corners.slice(index - 1, index + 2));
    if (area >= smallestArea) continue;
    flattest = index;
    smallestArea = area;
  }
  return flattest;
}

function areaOf(corners: StrokePoint[]): number {
  let last = corners.at(-1);
  let doubledArea = 0;
  for (const corner of corners) {
    if (last) doubledArea += last.x * corner.y - corner.x * last.y;
    last = corner;
  }
  return Math.abs(doubledArea) / 2;
}
