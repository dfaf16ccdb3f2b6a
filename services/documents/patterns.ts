import type { Path } from '#wire/documents.ts';

/**
 * Returns a function that matches paths against a pattern: "orders/{order}" matches "orders/abc" with { order: 'abc' }.
 * For any other path, the function returns undefined.
 */
export function matcher(pattern: string): (path: Path) => Record<string, string> | undefined {
  const pieces = pattern.split('/').map((piece) => (piece.startsWith('{') ? { name: piece.slice(1, -1) } : piece));
  return (path) => {
    const given = path.split('/');
    if (given.length !== pieces.length) return undefined;
    const at: Record<string, string> = {};
    for (const [n, piece] of pieces.entries()) {
      if (typeof piece === 'object') at[piece.name] = given[n] as string;
      else if (piece !== given[n]) return undefined;
    }
    return at;
  };
}
