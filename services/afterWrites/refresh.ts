import type { Path } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Documents, Services } from '../Services.ts';

/** For counts and averages: works keys of a document out anew from others. A missing document stays missing. */
export async function refresh(
  { documents }: Services,
  path: Path,
  workOut: (query: Documents['query']) => Promise<StoredMap>,
): Promise<void> {
  await documents.transaction(async ({ read, query, write }) => {
    if (await read(path)) await write({ kind: 'update', path, data: await workOut(query) });
  });
}
