import type { FoundDocument, Query } from '#wire/documents.ts';
import type { Transaction } from './Services.ts';

/** What was stored before, each document as the transaction itself has left it. */
export async function findNow({ query, read }: Transaction, wanted: Query): Promise<FoundDocument[]> {
  const found = await query(wanted);
  const now = await Promise.all(found.map(async (document) => ({ ...document, data: await read(document.path) })));
  return now.filter((document): document is FoundDocument => document.data !== undefined);
}
