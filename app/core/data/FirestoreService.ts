// Gives the repositories access to the document database. The `builder` that they pass creates a record from a
// document.

import { documents, writeWhileClosing } from '#platform/documents.ts';
import {
  ArrayRemoval,
  ArrayUnion,
  type FoundDocument,
  type Path,
  type Query,
  type Write,
  type WriteMap,
} from '#wire/documents.ts';
import { isStoredMap, type Stored, type StoredMap } from '#wire/values.ts';
import { DocumentQuery } from './DocumentQuery.ts';
import { logFailure } from './logFailure.ts';
import type { Page } from './Page.ts';
import { mapSubscribable, type Subscribable } from './subscribable.ts';

/** `map` is undefined when the document does not exist. */
type Builder<T> = (map: StoredMap | undefined, id: string) => T;
type QueryBuilder = (query: DocumentQuery) => DocumentQuery;

/** Maximum number of values in an "in" condition. */
const maxIdsPerQuery = 10;
const maxWritesPerMessage = 1000;

/** Writes to a document without reading it first. */
export class DocumentReference {
  constructor(readonly path: Path) {}

  get id(): string {
    return idOf(this.path);
  }

  /** Replaces the whole document, or creates it. */
  async set(data: WriteMap): Promise<void> {
    await documents.write({ kind: 'replace', path: this.path, data });
  }

  /** Fails when the document does not exist. */
  async update(data: WriteMap): Promise<void> {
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

  /** Merges the map into the document, including nested maps. Creates the document when it does not exist. */
  async set({ path, data }: { path: Path; data: WriteMap }): Promise<void> {
    await documents.write({ kind: 'merge', path, data });
  }

  async update({ path, data }: { path: Path; data: WriteMap }): Promise<void> {
    await documents.write({ kind: 'update', path, data });
  }

  /** Like `update`, but the request is also delivered when the app is being closed. */
  async updateWhileClosing({ path, data }: { path: Path; data: WriteMap }): Promise<void> {
    await writeWhileClosing({ kind: 'update', path, data });
  }

  /** Commits all writes or none. */
  async writeTogether(writes: Write[]): Promise<void> {
    await documents.write(...writes);
  }

  /** Returns the id of the new document. */
  addDocument({ path, data }: { path: Path; data: WriteMap }): Promise<string> {
    return documents.add(path, data);
  }

  /** Documents in subcollections are not deleted. */
  async deleteDocument({ path }: { path: Path }): Promise<void> {
    await documents.write({ kind: 'delete', path });
  }

  /** Deletes all documents of the collection, or only those that match the query. */
  deleteData(selection: { path: Path; queryBuilder?: QueryBuilder }): Promise<void> {
    return this.writeToAll(selection, (path) => ({ kind: 'delete', path }));
  }

  /** Writes the same values to all documents that match the query. */
  updateData({ data, ...selection }: { path: Path; queryBuilder: QueryBuilder; data: WriteMap }): Promise<void> {
    return this.writeToAll(selection, (path) => ({ kind: 'update', path, data }));
  }

  /** Writes in batches, because one message cannot hold thousands. If a batch fails, the earlier ones stay written. */
  private async writeToAll(
    { path, queryBuilder }: { path: Path; queryBuilder?: QueryBuilder },
    write: (path: Path) => Write,
  ): Promise<void> {
    const builder = (_: unknown, id: string) => write(`${path}/${id}`);
    let next: Stored[] | undefined;
    do {
      const page = await this.getCollectionPage({ path, builder, queryBuilder, limit: maxWritesPerMessage, next });
      if (page.items.length) await documents.write(...page.items);
      next = page.next;
    } while (next);
  }

  /** Also false when the document cannot be read. */
  async checkIfDocumentExist({ path }: { path: Path }): Promise<boolean> {
    return (await documents.read(path).catch(() => undefined)) !== undefined;
  }

  async getDocumentSnapshot<T>({ path, builder }: { path: Path; builder: Builder<T> }): Promise<T> {
    return builder(await documents.read(path), idOf(path));
  }

  getDocumentStream<T>({ path, builder }: { path: Path; builder: Builder<T> }): Subscribable<T> {
    const states: Subscribable<StoredMap | undefined> = {
      subscribe: (onNext, onError) => documents.watch(path, onNext, onError),
    };
    return withErrorLogging(
      path,
      mapSubscribable(states, (map) => builder(map, idOf(path))),
    );
  }

  /** Leaves out documents for which the builder returns undefined. */
  async getCollectionList<T>({ path, builder }: { path: Path; builder: Builder<T | undefined> }): Promise<T[]> {
    return buildAll(await documents.query({ collection: path }), builder).filter(isPresent);
  }

  /**
   * Emits a list of all documents, and a new list after each change. If the builder returns undefined for a document,
   * the list contains undefined in its place.
   */
  getCollectionStream<T>({ path, builder }: { path: Path; builder: Builder<T> }): Subscribable<T[]> {
    return watchQuery({ collection: path }, (found) => buildAll(found, builder));
  }

  /**
   * Returns at most `limit` documents that match the query. Without a `queryBuilder`, ignores `limit` and returns all
   * documents. To start after a certain document, pass its values of the `orderBy` keys as `offset`.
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
    const query = { ...buildQuery(path, queryBuilder), ...(isLimited && { limit }), ...(offset && { after: offset }) };
    return buildAll(await documents.query(query), builder).filter(isPresent);
  }

  /** Returns the documents whose "id" field is one of these ids, in no particular order. */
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
    for (let start = 0; start < ids.length; start += maxIdsPerQuery) {
      const idsOfQuery = ids.slice(start, start + maxIdsPerQuery);
      const queryBuilder = (query: DocumentQuery) => query.where('id', 'in', idsOfQuery);
      queries.push(this.getCollectionListWithCondition({ path, builder, queryBuilder }));
    }
    return (await Promise.all(queries)).flat();
  }

  /** Returns one page of a long list. `next` is the cursor from the previous page. */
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
    const query = withOneMore(buildQuery(path, queryBuilder), limit);
    return pageOf(await documents.query({ ...query, ...(next && { after: next }) }), query, builder);
  }

  /**
   * Emits the first page of a long list, and emits it again after each change. To load the next page, pass the `next`
   * cursor to `getCollectionPage`.
   */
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
  }): Subscribable<Page<T>> {
    const query = withOneMore(buildQuery(path, queryBuilder), limit);
    return watchQuery(query, (found) => pageOf(found, query, builder));
  }

  getCollectionStreamWithCondition<T>({
    path,
    builder,
    queryBuilder,
  }: {
    path: Path;
    builder: Builder<T | undefined>;
    queryBuilder?: QueryBuilder;
  }): Subscribable<T[]> {
    return watchQuery(buildQuery(path, queryBuilder), (found) => buildAll(found, builder).filter(isPresent));
  }

  /** Appends those values that the array does not contain yet. Fails when the document does not exist. */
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

/** `key` can be a path into nested maps: "members.uid". */
function valueAt(map: StoredMap, key: string): Stored {
  return key.split('.').reduce<Stored>((value, piece) => (isStoredMap(value) ? (value[piece] ?? null) : null), map);
}

function buildQuery(collection: Path, queryBuilder: QueryBuilder = (query) => query): Query {
  return queryBuilder(new DocumentQuery({ collection })).query;
}

function watchQuery<T>(query: Query, build: (found: FoundDocument[]) => T): Subscribable<T> {
  const states: Subscribable<FoundDocument[]> = {
    subscribe: (onNext, onError) => documents.watchQuery(query, onNext, onError),
  };
  return withErrorLogging(query.collection, mapSubscribable(states, build));
}

/** Reads one document more than fits on the page, to find out whether there is a next page. */
const withOneMore = (query: Query, limit: number) => ({ ...query, limit: limit + 1 });

function pageOf<T>(
  found: FoundDocument[],
  { order = [], limit }: ReturnType<typeof withOneMore>,
  builder: Builder<T | undefined>,
): Page<T> {
  const pageDocuments = found.slice(0, limit - 1);
  const last = found.length === limit ? pageDocuments.at(-1) : undefined;
  return {
    items: buildAll(pageDocuments, builder).filter(isPresent),
    next: last && [...order.map(({ key }) => valueAt(last.data, key)), last.id],
  };
}

/** Logs failures when the listener has no `onError` callback. */
function withErrorLogging<T>(path: Path, live: Subscribable<T>): Subscribable<T> {
  return { subscribe: (onNext, onError = (error) => logFailure(path, error)) => live.subscribe(onNext, onError) };
}

/** Makes a builder return the same record for an unchanged document, so that live lists do not render it again. */
export function cacheRecords<T extends object>(build: Builder<T | undefined>): Builder<T | undefined> {
  const recordsByMap = new WeakMap<StoredMap, T>();
  return (map, id) => {
    const cachedRecord = map && recordsByMap.get(map);
    if (cachedRecord) return cachedRecord;
    const record = build(map, id);
    if (map && record) recordsByMap.set(map, record);
    return record;
  };
}

/** Documents that the builder cannot read are logged and left out, so that they do not make the whole list fail. */
function buildAll<T>(found: FoundDocument[], builder: Builder<T>): T[] {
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
