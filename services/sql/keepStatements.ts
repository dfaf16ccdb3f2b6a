// Prepared statements, for queries that are often run with the same text. The embedded engine parses and plans them
// only once, and then answers in a fifth of the time.

import { type PGlite, protocol } from '@electric-sql/pglite';
import type { Querying, Row } from './sql.ts';

type Kept = { name: string; valueTypes: number[]; columns: { name: string; dataTypeID: number }[] };

export function keepStatements(database: PGlite): Querying['query'] {
  const { serialize } = protocol;
  const kept = new Map<string, Kept>();
  const send = async (...messages: Uint8Array[]) =>
    (await database.execProtocol(Buffer.concat([...messages, serialize.sync()]), { syncToFs: false })).messages;

  async function keep(text: string): Promise<Kept> {
    const name = `kept${kept.size}`;
    const statement: Kept = { name, valueTypes: [], columns: [] };
    for (const message of await send(serialize.parse({ name, text }), serialize.describe({ type: 'S', name }))) {
      if ('dataTypeIDs' in message) statement.valueTypes = message.dataTypeIDs as number[];
      if (message.name === 'rowDescription')
        statement.columns = (message as unknown as { fields: Kept['columns'] }).fields;
    }
    kept.set(text, statement);
    return statement;
  }

  async function ask<R extends Row>(text: string, given: unknown[] = []): Promise<R[]> {
    const { name, valueTypes, columns } = kept.get(text) ?? (await keep(text));
    const values = given.map((value, n) =>
      value === null ? null : (database.serializers[valueTypes[n] as number]?.(value) ?? String(value)),
    );
    const rows: Row[] = [];
    for (const message of await send(serialize.bind({ statement: name, values }), serialize.execute({}))) {
      if (message.name !== 'dataRow') continue;
      const { fields } = message as unknown as { fields: (string | null)[] };
      const read = (field: string | null, type: number) =>
        field === null ? null : (database.parsers[type]?.(field, type) ?? field);
      rows.push(
        Object.fromEntries(columns.map((column, n) => [column.name, read(fields[n] ?? null, column.dataTypeID)])),
      );
    }
    return rows as R[];
  }
  // Waits for transactions in progress, so that the query never runs inside one of them.
  return (text, values) =>
    database._runExclusiveTransaction(() => database._runExclusiveQuery(() => ask(text, values)));
}
