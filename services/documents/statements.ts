// Translates queries to SQL. All caller input, including keys, is passed as parameters to prevent SQL injection.

import { type Condition, type Ordering, type Query, ServiceError } from '#wire/documents.ts';
import { encode } from '#wire/encoding.ts';
import type { Stored, StoredMap } from '#wire/values.ts';
import { checkCollection } from './paths.ts';

export const columns = 'collection, id, data, version::float8';

class Statement {
  readonly values: unknown[] = [];
  text = '';

  /** Adds a parameter and returns its placeholder for the SQL text. */
  value(value: unknown, type: 'text' | 'text[]' | 'jsonb' | 'jsonb[]' | 'int'): string {
    this.values.push(value);
    return `$${this.values.length}::${type}`;
  }

  stored(value: Stored): string {
    return this.value(JSON.stringify(encode(value)), 'jsonb');
  }

  key(key: string): string {
    if (typeof key !== 'string' || key === '') throw invalid('A query names its keys.');
    return key.includes('.')
      ? `(data #> ${this.value(key.split('.'), 'text[]')})`
      : `(data -> ${this.value(key, 'text')})`;
  }
}

export function selectDocuments(query: Query, selected = columns): Statement {
  const statement = select(selected, query);
  const { order = [], limit } = query;
  const orderings = order.map(({ key, descending }) => `${statement.key(key)}${descending ? ' DESC' : ''}`);
  statement.text += ` ORDER BY ${[...orderings, 'id'].join(', ')}`;
  if (limit !== undefined) {
    if (!Number.isInteger(limit) || limit < 1 || limit > 1e9) throw invalid('A limit is a whole number from 1.');
    statement.text += ` LIMIT ${statement.value(limit, 'int')}`;
  }
  return statement;
}

/** Like `selectDocuments`, but if the result exceeds `limits`, returns a single row with `larger` set instead. */
export function selectLimited(limits: { documents: number; bytes: number }, query: Query): Statement {
  const limit = Math.min(query.limit ?? Number.POSITIVE_INFINITY, limits.documents + 1);
  const statement = selectDocuments({ ...query, limit }, `${columns}, size`);
  const [documents, bytes] = [limits.documents, limits.bytes].map((limit) => statement.value(limit, 'int'));
  statement.text = `WITH found AS MATERIALIZED (${statement.text}),
    whole AS (SELECT coalesce(count(*) > ${documents} OR sum(size) > ${bytes}, false) AS larger FROM found)
    SELECT found.*, larger FROM whole LEFT JOIN found ON NOT larger`;
  return statement;
}

export function deleteDocuments(query: Query): Statement {
  const statement = select('collection, id', query);
  statement.text = `DELETE FROM documents WHERE (collection, id) IN (${statement.text})`;
  return statement;
}

export function countDocuments(query: Query): Statement {
  return select('count(*)::int AS count', query);
}

/** Sums the numbers that a JSON path finds in the documents. `variables` are the named variables of that path. */
export function sumInDocuments(query: Query, path: string, variables: StoredMap): Statement {
  const statement = select('data', query);
  const [jsonPath, variablesJson] = [statement.value(path, 'text'), statement.stored(variables)];
  statement.text = `SELECT coalesce(sum(number::float8), 0) AS sum
    FROM (${statement.text}) AS found, jsonb_path_query(data, ${jsonPath}::jsonpath, ${variablesJson}) AS number`;
  return statement;
}

function select(selected: string, { collection, where = [], order = [], after }: Query): Statement {
  checkCollection(collection);
  const statement = new Statement();
  const conditions = [
    `collection = ${statement.value(collection, 'text')}`,
    ...where.map((condition) => conditionSql(condition, statement)),
    // Ordering by a key excludes the documents without this key.
    ...order.map(({ key }) => `${statement.key(key)} IS NOT NULL`),
  ];
  if (after) conditions.push(nextPageSql(after, order, statement));
  statement.text = `SELECT ${selected} FROM documents WHERE ${conditions.join(' AND ')}`;
  return statement;
}

const comparisons = { less: '<', 'at-most': '<=', greater: '>', 'at-least': '>=' } as const;

function conditionSql(condition: Condition, statement: Statement): string {
  const key = statement.key(condition.key);
  switch (condition.is) {
    case 'equal':
      return `${key} = ${statement.stored(condition.value)}`;
    case 'not-equal':
      return `${key} <> ${statement.stored(condition.value)}`;
    case 'array-contains':
      if (typeof condition.value === 'object') throw invalid('Lists are searched for texts, numbers and truth values.');
      return `${key} @> ${statement.stored([condition.value])}`;
    case 'in': {
      if (condition.value.length > 10) throw invalid('A query can name at most 10 values for a key.');
      const values = condition.value.map((value) => JSON.stringify(encode(value)));
      return `${key} = ANY(${statement.value(values, 'jsonb[]')})`;
    }
    default: {
      const comparison = comparisons[condition.is];
      if (!comparison) throw invalid('Unknown condition.');
      const value = statement.stored(condition.value);
      return `(jsonb_typeof(${key}) = jsonb_typeof(${value}) AND ${key} ${comparison} ${value})`;
    }
  }
}

/**
 * SQL condition for the next page. `after` describes the last document of the previous page: its value for each
 * ordering and, optionally, its id.
 */
function nextPageSql(after: Stored[], order: Ordering[], statement: Statement): string {
  if (after.length < order.length || after.length > order.length + 1 || after.length === 0)
    throw invalid('A page starts after one value for each ordering, and perhaps an id.');
  const id = after[order.length];
  if (id !== undefined && typeof id !== 'string') throw invalid('An id must be a text.');
  const afterId = id === undefined ? 'false' : `id > ${statement.value(id, 'text')}`;
  return order.reduceRight((rest, { key, descending }, n) => {
    const [field, value] = [statement.key(key), statement.stored(after[n] as Stored)];
    return `(${field} ${descending ? '<' : '>'} ${value} OR (${field} = ${value} AND ${rest}))`;
  }, afterId);
}

function invalid(message: string): ServiceError {
  return new ServiceError('invalid', message);
}
