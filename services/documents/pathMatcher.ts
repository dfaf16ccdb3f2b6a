import type { Path } from '#wire/documents.ts';

/**
 * Returns a function that matches paths against a pattern: "orders/{order}" matches "orders/abc" with { order: 'abc' }.
 * For any other path, the function returns undefined.
 */
export function pathMatcher(pattern: string): (path: Path) => Record<string, string> | undefined {
  const patternSegments = pattern
    .split('/')
    .map((piece) => (piece.startsWith('{') ? { name: piece.slice(1, -1) } : piece));
  return (path) => {
    const segments = path.split('/');
    if (segments.length !== patternSegments.length) return undefined;
    const params: Record<string, string> = {};
    for (const [n, piece] of patternSegments.entries()) {
      if (typeof piece === 'object') params[piece.name] = segments[n] as string;
      else if (piece !== segments[n]) return undefined;
    }
    return params;
  };
}
