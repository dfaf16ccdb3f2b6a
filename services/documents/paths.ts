import { type Path, ServiceError } from '#wire/documents.ts';

export function isPath(path: unknown): path is Path {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: paths must not contain control characters
  return typeof path === 'string' && path.length <= 500 && /^[^/\u0000-\u001f]+(\/[^/\u0000-\u001f]+)*$/.test(path);
}

/** "users/abc" is the document "abc" in the collection "users". Throws if the path does not name a document. */
export function splitDocumentPath(path: Path): { collection: Path; id: string } {
  const end = isPath(path) && path.split('/').length % 2 === 0 ? path.lastIndexOf('/') : -1;
  if (end < 0) throw new ServiceError('invalid', 'This is not a valid path for a document.');
  return { collection: path.slice(0, end), id: path.slice(end + 1) };
}

export function checkCollection(path: Path): void {
  if (!isPath(path) || path.split('/').length % 2 === 0)
    throw new ServiceError('invalid', 'This is not a valid path for a collection.');
}
