// The app sends a drawn area as triangles. Testing a location against their outline, which is a single polygon, is many
// times faster than testing it against each triangle.

import type { Triangle } from '#wire/search.ts';

type Corner = { latitude: number; longitude: number };

/**
 * Outline of adjacent triangles. Undefined if their outer edges do not form a single closed line, as in a shape with a
 * hole.
 */
export function outlineOf(triangles: Triangle[]): Corner[] | undefined {
  // All triangles have the same winding order, so two neighbours traverse their shared edge in opposite directions.
  // These pairs cancel out, which leaves the outer edges.
  const edges = new Map<string, Edge>();
  for (const edge of triangles.flatMap(edgesOf)) {
    // Two triangles that traverse the same edge in the same direction overlap. Cancelling out pairs of edges does not
    // give the outline of overlapping triangles.
    if (edges.has(edge.key)) return undefined;
    if (!edges.delete(edge.back)) edges.set(edge.key, edge);
  }
  const next = new Map([...edges.values()].map((edge) => [keyOf(edge.from), edge]));
  if (next.size < edges.size) return undefined;

  const line: Corner[] = [];
  let edge = next.values().next().value;
  while (edge && next.delete(keyOf(edge.from))) {
    line.push(edge.from);
    edge = next.get(keyOf(edge.to));
  }
  return next.size === 0 && line.length > 2 ? line : undefined;
}

type Edge = { from: Corner; to: Corner; key: string; back: string };

const keyOf = ({ latitude, longitude }: Corner) => `${latitude},${longitude}`;

function edgesOf([a, b, c, d, e, f]: Triangle): Edge[] {
  const corners = [
    { latitude: a, longitude: b },
    { latitude: c, longitude: d },
    { latitude: e, longitude: f },
  ];
  const turn = (c - a) * (f - b) - (d - b) * (e - a);
  if (turn < 0) corners.reverse();
  return corners.map((from, n) => {
    const to = corners[(n + 1) % 3] as Corner;
    return { from, to, key: `${keyOf(from)} ${keyOf(to)}`, back: `${keyOf(to)} ${keyOf(from)}` };
  });
}
