// A drawn shape comes as triangles. Its outline is one polygon, which is checked many times faster than each of them.

import type { Triangle } from '#wire/search.ts';

type Corner = { latitude: number; longitude: number };

/**
 * The line around triangles that lie side by side. Nothing for others, such as those of a shape with a hole, whose
 * edges do not form one line.
 */
export function outlineOf(triangles: Triangle[]): Corner[] | undefined {
  // What two neighbours share, one of them passes forwards and the other backwards, if all go round the same way.
  const edges = new Map<string, Edge>();
  for (const edge of triangles.flatMap(edgesOf)) {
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
