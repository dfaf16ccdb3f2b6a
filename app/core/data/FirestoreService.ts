// The one door of the repositories to the document database. They hand in builders, which make records of documents.

import { documents, writeWhileClosing } from '#platform/documents.ts';
import {
  ArrayRemoval,
  ArrayUnion,
  type FoundDocument,
  type Path,
  type Query,
  type Write,
  type WrittenMap,
} from '#wire/documents.ts';
import { isStoredMap, type Stored, type StoredMap } from '#wire/values.ts';
import { DocumentQuery } from './DocumentQuery.ts';
import { type Live, mapLive } from './live.ts';
import { logFailure } from './logFailure.ts';
import type { Page } from './Page.ts';

/** The map is absent when the document does not exist. */
type Builder<T> = (map: StoredMap | undefined, id: string) => T;
type QueryBuilder = (query: DocumentQuery) => DocumentQuery;

/** The most values that one condition can name. */
const idsPerQuery = 10;
const writesPerMessage = 1000;

/** One document, without reading it. */
export class DocumentReference {
  constructor(readonly path: Path) {}

  get id(): string {
    return idOf(this.path);
  }

  /** Puts the map in the place of the whole document. */
  async set(data: WrittenMap): Promise<void> {
    await documents.write({ kind: 'replace', path: this.path, data });
  }

  /** Fails when the document does not exist. */
  async update(data: WrittenMap): Promise<void> {
    await documents.write({ kind: 'update', path: this.path, data });
  }

  async delete(): Promise<void> {
    await documents.write({ kind: 'delete', path: this.path });
  }
}

export class FirestoreService {
  static readonly instance = new FirestoreService();

  getDocumentReference(path: Path): DocumentReference {
    return new DocumentReference(path);
  }

  /** Merges the map into the document, nested maps key by key, and makes the document when it is missing. */
  async set({ path, data }: { path: Path; data: WrittenMap }): Promise<void> {
    await documents.write({ kind: 'merge', path, data });
  }

  async update({ path, data }: { path: Path; data: WrittenMap }): Promise<void> {
    await documents.write({ kind: 'update', path, data });
  }

  /** As `update`, for somebody who may be closing the app. */
  async updateWhileClosing({ path, data }: { path: Path; data: WrittenMap }): Promise<void> {
    await writeWhileClosing({ kind: 'update', path, data });
  }

  /** Several documents at once: all of them or none. */
  async writeTogether(writes: Write[]): Promise<void> {
    await documents.write(...writes);
  }

  /** Answers the id of the new document. */
  addDocument({ path, data }: { path: Path; data: WrittenMap }): Promise<string> {
    return documents.add(path, data);
  }

  /** Documents below it stay. */
  async deleteDocument({ path }: { path: Path }): Promise<void> {
    await documents.write({ kind: 'delete', path });
  }

  /** Deletes all documents of the collection, or all that the query finds. */
  deleteData(found: { path: Path; queryBuilder?: QueryBuilder }): Promise<void> {
    return this.writeToAll(found, (path) => ({ kind: 'delete', path }));
  }

  /** Gives all documents that the query finds the same values. */
  updateData({ data, ...found }: { path: Path; queryBuilder: QueryBuilder; data: WrittenMap }): Promise<void> {
    return this.writeToAll(found, (path) => ({ kind: 'update', path, data }));
  }

  /** In pieces: thousands are too much for one message. What was written before one fails stays so. */
  private async writeToAll(
    { path, queryBuilder }: { path: Path; queryBuilder?: QueryBuilder },
    write: (path: Path) => Write,
  ): Promise<void> {
    const builder = (_: unknown, id: string) => write(`${path}/${id}`);
    let next: Stored[] | undefined;
    do {
      const page = await this.getCollectionPage({ path, builder, queryBuilder, limit: writesPerMessage, next });
      if (page.items.length) await documents.write(...page.items);
      next = page.next;
    } while (next);
  }

  /** False as well when it cannot be found out. */
  async checkIfDocumentExist({ path }: { path: Path }): Promise<boolean> {
    return (await documents.read(path).catch(() => undefined)) !== undefined;
  }

  async getDocumentSnapshot<T>({ path, builder }: { path: Path; builder: Builder<T> }): Promise<T> {
    return builder(await documents.read(path), idOf(path));
  }

  getDocumentStream<T>({ path, builder }: { path: Path; builder: Builder<T> }): Live<T> {
    const states: Live<StoredMap | undefined> = { listen: (next, failed) => documents.watch(path, next, failed) };
    return logging(
      path,
      mapLive(states, (map) => builder(map, idOf(path))),
    );
  }

  /** Without what the builder makes nothing of. */
  async getCollectionList<T>({ path, builder }: { path: Path; builder: Builder<T | undefined> }): Promise<T[]> {
    return built(await documents.query({ collection: path }), builder).filter(isPresent);
  }

  /** Also with an absent entry for each document that the builder makes nothing of. */
  getCollectionStream<T>({ path, builder }: { path: Path; builder: Builder<T> }): Live<T[]> {
    return watched({ collection: path }, (found) => built(found, builder));
  }

  /**
   * Without a query builder all documents, and with one at most `limit`; Infinity stands for all. An offset holds a value for
   * each ordering of the query: the list starts after the document with these values.
   */
  async getCollectionListWithCondition<T>({
    path,
    builder,
    queryBuilder,
    limit = 100,
    offset,
  }: {
    path: Path;
    builder: Builder<T | undefined>;
    queryBuilder?: QueryBuilder;
    limit?: number;
    offset?: Stored[];
  }): Promise<T[]> {
    const isLimited = queryBuilder !== undefined && Number.isFinite(limit);
    const query = { ...refined(path, queryBuilder), ...(isLimited && { limit }), ...(offset && { after: offset }) };
    return built(await documents.query(query), builder).filter(isPresent);
  }

  /** The documents that hold these ids, in no order. */
  async getCollectionListByIds<T>({
    path,
    builder,
    ids,
  }: {
    path: Path;
    builder: Builder<T | undefined>;
    ids: string[];
  }): Promise<T[]> {
    const queries: Promise<T[]>[] = [];
    for (let start = 0; start < ids.length; start += idsPerQuery) {
      const some = ids.slice(start, start + idsPerQuery);
      const queryBuilder = (query: DocumentQuery) => query.where('id', 'in', some);
      queries.push(this.getCollectionListWithCondition({ path, builder, queryBuilder }));
    }
    return (await Promise.all(queries)).flat();
  }

  /** A long list, piece by piece. */
  async getCollectionPage<T>({
    path,
    builder,
    queryBuilder,
    limit,
    next,
  }: {
    path: Path;
    builder: Builder<T | undefined>;
    queryBuilder?: QueryBuilder;
    limit: number;
    next?: Stored[] | undefined;
  }): Promise<Page<T>> {
    const query = withOneMore(refined(path, queryBuilder), limit);
    return pageOf(await documents.query({ ...query, ...(next && { after: next }) }), query, builder);
  }

  /** The first piece, live. `getCollectionPage` goes on from any state of it. */
  getCollectionPageStream<T>({
    path,
    builder,
    queryBuilder,
    limit,
  }: {
    path: Path;
    builder: Builder<T | undefined>;
    queryBuilder?: QueryBuilder;
    limit: number;
  }): Live<Page<T>> {
    const query = withOneMore(refined(path, queryBuilder), limit);
    return watched(query, (found) => pageOf(found, query, builder));
  }

  getCollectionStreamWithCondition<T>({
    path,
    builder,
    queryBuilder,
  }: {
    path: Path;
    builder: Builder<T | undefined>;
    queryBuilder?: QueryBuilder;
  }): Live<T[]> {
    return watched(refined(path, queryBuilder), (found) => built(found, builder).filter(isPresent));
  }

  /** Appends what the list of an existing document does not hold yet. */
  async addItemInArrayInDocument({ path, array, data }: { path: Path; array: string; data: Stored[] }): Promise<void> {
    await this.update({ path, data: { [array]: new ArrayUnion(data) } });
  }

  async removeSingleItemFromArrayInDocument({
    path,
    array,
    data,
  }: {
    path: Path;
    array: string;
    data: Stored[];
  }): Promise<void> {
    await this.update({ path, data: { [array]: new ArrayRemoval(data) } });
  }
}

function idOf(path: Path): string {
  return path.slice(path.lastIndexOf('/') + 1);
}

/** The key may reach into nested maps with dots. */
function valueAt(map: StoredMap, key: string): Stored {
  return key.split('.').reduce<Stored>((value, piece) => (isStoredMap(value) ? (value[piece] ?? null) : null), map);
}

function refined(collection: Path, queryBuilder: QueryBuilder = (query) => query): Query {
  return queryBuilder(new DocumentQuery({ collection })).query;
}

function watched<T>(query: Query, build: (found: FoundDocument[]) => T): Live<T> {
  const states: Live<FoundDocument[]> = { listen: (next, failed) => documents.watchQuery(query, next, failed) };
  return logging(query.collection, mapLive(states, build));
}

/** One more than a page holds tells whether the list goes on. */
const withOneMore = (query: Query, limit: number) => ({ ...query, limit: limit + 1 });

function pageOf<T>(
  found: FoundDocument[],
  { order = [], limit }: ReturnType<typeof withOneMore>,
  builder: Builder<T | undefined>,
): Page<T> {
  const read = found.slice(0, limit - 1);
  const last = found.length === limit ? read.at(-1) : undefined;
  return {
    items: built(read, builder).filter(isPresent),
    next: last && [...order.map(({ key }) => valueAt(last.data, key)), last.id],
  };
}

/** Failures that nobody listens for are logged. */
function logging<T>(path: Path, live: Live<T>): Live<T> {
  return { listen: (next, failed = (error) => logFailure(path, error)) => live.listen(next, failed) };
}

/** For a live list: what has not changed stays the same record, and need not be drawn again. */
export function builtOnce<T extends object>(build: Builder<T | undefined>): Builder<T | undefined> {
  const made = new WeakMap<StoredMap, T>();
  return (map, id) => {
    const held = map && made.get(map);
    if (held) return held;
    const record = build(map, id);
    if (map && record) made.set(map, record);
    return record;
  };
}

/** A document that cannot be read is left out; it never takes the list down. */
function built<T>(found: FoundDocument[], builder: Builder<T>): T[] {
  return found.flatMap(({ path, id, data }) => {
    try {
      return [builder(data, id)];
    } catch (error) {
      logFailure(path, error);
      return [];
    }
  });
}

function isPresent<T>(value: T | undefined): value is T {
  return value !== undefined;
}
