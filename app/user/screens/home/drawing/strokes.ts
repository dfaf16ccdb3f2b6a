// What a finger leaves behind when it draws on the map.

/** In points of the screen, from the upper left corner of the map. */
export interface StrokePoint {
  x: number;
  y: number;
}

/** No finger gets so far between two points. */
const longestStep = 80;
/** A fingertip covers more, in square points. */
const smallestArea = 400;
/** More would say no more about where to search. */
const mostCorners = 200;

/** The stroke with the new points, but those that lie too far from the one before. */
export function stepsAlong(stroke: StrokePoint[], points: StrokePoint[]): StrokePoint[] {
  const longer = [...stroke];
  for (const point of points) {
    const last = longer.at(-1) ?? point;
    if (Math.hypot(point.x - last.x, point.y - last.y) <= longestStep) longer.push(point);
  }
  return longer;
}

/** The corners of the area that a stroke encloses. A dot or a line encloses none. */
export function outlineOf(stroke: StrokePoint[], most = mostCorners): StrokePoint[] {
  if (areaOf(stroke) < smallestArea) return [];
  const corners = [...stroke];
  while (corners.length > most) corners.splice(flattestOf(corners), 1);
  return corners;
}

/** The corner that is missed least. */
function flattestOf(corners: StrokePoint[]): number {
  let flattest = 0;
  let least = Number.POSITIVE_INFINITY;
  for (let index = 1; index < corners.length - 1; index++) {
    const area = areaOf(corners.slice(index - 1, index + 2));
    if (area >= least) continue;
    flattest = index;
    least = area;
  }
  return flattest;
}

function areaOf(corners: StrokePoint[]): number {
  let last = corners.at(-1);
  let double = 0;
  for (const corner of corners) {
    if (last) double += last.x * corner.y - corner.x * last.y;
    last = corner;
  }
  return Math.abs(double) / 2;
}
