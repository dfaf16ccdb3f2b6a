import type { FoundDocument, Query } from '#wire/documents.ts';
import type { Transaction } from './Services.ts';

/**
 * Like `query`, which returns documents as they were before the transaction, but with the changes that the transaction
 * itself has made to them.
 */
export async function queryWithOwnWrites({ query, read }: Transaction, wantedQuery: Query): Promise<FoundDocument[]> {
  const found = await query(wantedQuery);
  const current = await Promise.all(found.map(async (document) => ({ ...document, data: await read(document.path) })));
  return current.filter((document): document is FoundDocument => document.data !== undefined);
}
