import { expect, test } from 'vitest';
import { extendStroke, type StrokePoint, simplifyOutline } from './strokes.ts';

const points = (...places: [x: number, y: number][]): StrokePoint[] => places.map(([x, y]) => ({ x, y }));

/** Returns the points of a finger that moves from corner to corner and is reported at every pixel. */
const pointsAlong = (...corners: [x: number, y: number][]) =>
  corners.slice(1).flatMap(([x, y], index) => {
    const [fromX, fromY] = corners[index] as [number, number];
    const steps = Math.max(Math.abs(x - fromX), Math.abs(y - fromY));
    return Array.from({ length: steps }, (_, step) => ({
      x: fromX + ((x - fromX) * step) / steps,
      y: fromY + ((y - fromY) * step) / steps,
    }));
  });

test.each([
  ['a point 80 away', [80, 0], 2],
  ['a point further away', [80.1, 0], 1],
  ['a point 60 away in both directions', [60, 60], 1],
])('a stroke is only extended by nearby points: %s', (_, point, length) => {
  expect(extendStroke(points([0, 0]), points(point as [number, number]))).toHaveLength(length);
});

test('ignores points after a jump until the finger is near the stroke again', () => {
  const stroke = extendStroke(points([0, 0]), points([50, 0], [300, 0], [320, 0], [60, 10]));
  expect(stroke).toEqual(points([0, 0], [50, 0], [60, 10]));
});

test.each([
  ['an empty stroke', []],
  ['a dot', points([100, 100])],
  ['a small movement of the finger', points([100, 100], [104, 101], [103, 106], [98, 103])],
  ['a line', pointsAlong([10, 10], [300, 200])],
  ['a line there and back', pointsAlong([10, 10], [300, 200], [10, 10])],
])('%s encloses nothing', (_, stroke) => {
  expect(simplifyOutline(stroke)).toEqual([]);
});

test('a long stroke is reduced to the corners that define its shape', () => {
  const corners: [number, number][] = [
    [50, 50],
    [150, 50],
    [150, 350],
    [300, 350],
    [300, 450],
    [50, 450],
  ];
  const stroke = pointsAlong(...corners, [50, 50]);
  expect(stroke).toHaveLength(1300);
  expect(simplifyOutline(stroke)).toHaveLength(200);
  expect(simplifyOutline(stroke, 7)).toEqual([...points(...corners), { x: 50, y: 51 }]);
});
