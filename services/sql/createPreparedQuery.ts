// Prepared statements, for queries that are often run with the same text. The embedded engine parses and plans them
// only once, and then answers in a fifth of the time.

import { type PGlite, protocol } from '@electric-sql/pglite';
import type { Queryable, Row } from './sql.ts';

type PreparedStatement = { name: string; valueTypes: number[]; columns: { name: string; dataTypeID: number }[] };

export function createPreparedQuery(database: PGlite): Queryable['query'] {
  const { serialize } = protocol;
  const statements = new Map<string, PreparedStatement>();
  const send = async (...messages: Uint8Array[]) =>
    (await database.execProtocol(Buffer.concat([...messages, serialize.sync()]), { syncToFs: false })).messages;

  async function prepare(text: string): Promise<PreparedStatement> {
    const name = `statement${statements.size}`;
    const statement: PreparedStatement = { name, valueTypes: [], columns: [] };
    for (const message of await send(serialize.parse({ name, text }), serialize.describe({ type: 'S', name }))) {
      if ('dataTypeIDs' in message) statement.valueTypes = message.dataTypeIDs as number[];
      if (message.name === 'rowDescription')
        statement.columns = (message as unknown as { fields: PreparedStatement['columns'] }).fields;
    }
    statements.set(text, statement);
    return statement;
  }

  async function execute<R extends Row>(text: string, parameters: unknown[] = []): Promise<R[]> {
    const { name, valueTypes, columns } = statements.get(text) ?? (await prepare(text));
    const values = parameters.map((value, n) =>
      value === null ? null : (database.serializers[valueTypes[n] as number]?.(value) ?? String(value)),
    );
    const rows: Row[] = [];
    for (const message of await send(serialize.bind({ statement: name, values }), serialize.execute({}))) {
      if (message.name !== 'dataRow') continue;
      const { fields } = message as unknown as { fields: (string | null)[] };
      const parseField = (field: string | null, type: number) =>
        field === null ? null : (database.parsers[type]?.(field, type) ?? field);
      rows.push(
        Object.fromEntries(columns.map((column, n) => [column.name, parseField(fields[n] ?? null, column.dataTypeID)])),
      );
    }
    return rows as R[];
  }
  // Waits for transactions in progress, so that the query never runs inside one of them. The methods are private, so
  // any new version of PGlite may change them. That is why package.json pins the exact version.
  return (text, values) =>
    database._runExclusiveTransaction(() => database._runExclusiveQuery(() => execute(text, values)));
}
