import type { FoundDocument, Query } from '#wire/documents.ts';
import type { Transaction } from './Services.ts';

/**
 * Runs a query within a transaction. The documents found contain the transaction's own changes, which `query` alone
 * would leave out. Documents that match only because of these changes are not found.
 */
export async function queryWithOwnWrites({ query, read }: Transaction, wantedQuery: Query): Promise<FoundDocument[]> {
  const found = await query(wantedQuery);
  const current = await Promise.all(found.map(async (document) => ({ ...document, data: await read(document.path) })));
  return current.filter((document): document is FoundDocument => document.data !== undefined);
}
