// Answers the app's document requests and subscriptions, after checking each against the access rules.

import {
  type DocumentsRequest,
  type DocumentsSubscription,
  decodeQuery,
  decodeWrite,
  encodeQuery,
  type FoundJson,
  type SubscriptionUpdate,
} from '#wire/documentMessages.ts';
import { type Path, type Query, ServiceError, type Write } from '#wire/documents.ts';
import { decodeMap, encodeMap, type Json, type JsonMap } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import type { FairQueue } from '../FairQueue.ts';
import { Limiter } from '../Limiter.ts';
import type { Access, OtherDocuments } from '../rules/access.ts';
import type { Caller, LiveCaller, LiveTopic } from '../Services.ts';
import { applyWrite } from './applyWrite.ts';
import type { Row, RuleQuery, Store } from './store.ts';
import type { Watches, WatchTarget } from './watches.ts';

/**
 * Maximum number of reads that one caller can run at once, over all connections. Writes have a separate limit of the
 * same size. Loading a live document counts as a read. Queries have their own queue.
 */
const maxRunningPerCaller = 4;
/**
 * Maximum number of waiting requests per caller, so that one caller cannot fill the memory. After a query, an
 * app can read a related document for each result, so the limit for reads equals the maximum number of results.
 */
const maxWaiting = { reads: 20_000, writesOrQueries: 1000 };

export function createDocumentsTopic(
  store: Store,
  watches: Watches,
  access: Access,
  queryQueue: FairQueue,
): Required<LiveTopic> {
  const readLimiter = new Limiter(maxRunningPerCaller);
  /** Separate from `readLimiter`, so that a caller's writes do not wait for their reads. */
  const writeLimiter = new Limiter(maxRunningPerCaller);
  /** Runs a read within the caller's limit. Skips the read if the caller has disconnected while waiting. */
  const limitReads = <T>({ lane, isDisconnected }: LiveCaller, work: () => Promise<T>) =>
    readLimiter.run(async () => (isDisconnected?.() ? undefined : work()), lane);
  const otherDocuments: OtherDocuments = {
    read: async (path) => (await store.read(path))?.data,
    find: async (query) => (await store.query(query)).map(({ data }) => data),
  };

  /** Checks a read or query against the rules. Returns a function that removes what the caller may not see. */
  async function authorize(caller: Caller, target: WatchTarget, isLive: boolean) {
    if ('read' in target)
      return async ([row]: Row[]): Promise<FoundJson[]> => {
        const data = await access.filterRead(caller, target.read, row?.data, otherDocuments);
        return row && data ? [{ id: row.id, data }] : [];
      };
    const { query } = target;
    await access.checkQuery(caller, query, isLive, otherDocuments);
    return (rows: Row[]): Promise<FoundJson[]> => {
      // The rules may need the same document for every row, such as the chat that all messages belong to. Read it once
      // for the whole list.
      const cachedDocuments = { ...otherDocuments, read: cacheReads(otherDocuments.read) };
      return Promise.all(
        rows.map(async (row) => ({
          id: row.id,
          data: await access.filterFound(caller, row, query, isLive, cachedDocuments),
        })),
      );
    };
  }

  async function write(caller: LiveCaller, writes: Write[], requestId: string): Promise<void> {
    const paths = writes.map(({ path }) => path);
    await store.runAttempts(paths, requestId, async (attempt) => {
      if (caller.isReplaced?.()) throw new ServiceError('offline', 'The app now uses another connection.');
      // The access rules see the results of the earlier writes in this request.
      const read = async (path: Path) =>
        attempt.writtenDocuments.has(path) ? attempt.writtenDocuments.get(path) : otherDocuments.read(path);
      // The queries of the access rules are repeated when the writes are stored. If a result has changed by then, the
      // whole request is processed again.
      const find = (query: RuleQuery) => attempt.find(query);
      const applyRules = (write: Write, before: JsonMap | undefined) => {
        const after = applyWrite(before && decodeMap(before), write);
        return access.applyRules(caller, write.path, before, after && encodeMap(after), { read, find });
      };
      for (const write of writes) {
        const before = await attempt.document(write.path);
        // Callers without access must not learn from an error whether the document exists. So first check that the
        // caller may create or read the document, and only then report that it exists or is missing.
        if (before && write.kind === 'create') await applyRules(write, undefined);
        if (!before && write.kind === 'update') await access.filterRead(caller, write.path, undefined, { read, find });
        const allowed = await applyRules(write, before);
        attempt.write(write.path, allowed);
      }
    });
  }

  /**
   * Stores proof that the found national sign-on belongs to the caller. Only the owner knows the secret signature that
   * the query must contain.
   */
  async function storeSignOnProof(caller: LiveCaller, [found]: FoundJson[], requestId: string): Promise<void> {
    if (!caller.uid || !found) return;
    const data = { signature: `${found.data.signature}` };
    await write(caller, [{ kind: 'replace', path: `sign_on_proofs/${caller.uid}`, data }], requestId);
  }

  async function answerWrite(caller: LiveCaller, message: { write: Json[] }, requestId: string): Promise<null> {
    const { lane } = caller;
    checkWaiting(writeLimiter.countTasks(lane), maxWaiting.writesOrQueries);
    const writes = decodeOrThrow(() => message.write.map(decodeWrite));
    if (writes.length > requestLimits.writes)
      throw new ServiceError('too-large', 'There are too many changes to save at once.');
    await writeLimiter.run(() => write(caller, writes, requestId), lane);
    return null;
  }

  async function answerRead(caller: LiveCaller, message: { read: Path }): Promise<JsonMap | null> {
    checkWaiting(readLimiter.countTasks(caller.lane), maxWaiting.reads);
    const found = await limitReads(caller, async () => {
      const toVisible = await authorize(caller, message, false);
      const row = await store.read(message.read);
      return toVisible(row ? [row] : []);
    });
    return found?.[0]?.data ?? null;
  }

  async function answerQuery(caller: LiveCaller, message: { query: Json }, requestId: string): Promise<FoundJson[]> {
    const { lane } = caller;
    checkWaiting(queryQueue.countWaiting(lane), maxWaiting.writesOrQueries);
    const query = parseQuery(message);
    const toVisible = await authorize(caller, { query }, false);
    const runQuery = async () => (caller.isDisconnected?.() ? [] : toVisible(await store.queryForApp(query)));
    const found = await queryQueue.run(runQuery, [lane]);
    if (query.collection === 'elm') await storeSignOnProof(caller, found, requestId);
    return found;
  }

  return {
    async request(caller, body, requestId) {
      const message = Object(body) as DocumentsRequest;
      if ('write' in message) return answerWrite(caller, message, requestId);
      if ('read' in message) return answerRead(caller, message);
      return answerQuery(caller, message, requestId);
    },

    isExpensive: (body) => 'query' in Object(body),

    async subscribe(caller, body, { send, fail, onEnd }) {
      const message = Object(body) as DocumentsSubscription;
      const target = 'read' in message ? message : { query: parseQuery(message) };
      const sendChanges = createChangeSender(await authorize(caller, target, true), send);
      // Queries are already limited by the query queue.
      const limitSends = (work: () => Promise<void>) => ('read' in target ? limitReads(caller, work) : work());
      /** The latest result of the subscription, if it has not been sent yet. It replaces earlier unsent results. */
      let unsent: Row[] | undefined;
      let sending: Promise<void> | undefined;
      const sendUnsent = () => {
        const rows = unsent ?? [];
        unsent = undefined;
        return sendChanges(rows);
      };
      const onRows = (rows: Row[]) => {
        const isSendQueued = unsent !== undefined;
        unsent = rows;
        // A subscription to a document occupies a slot of `readLimiter` until its first result has been sent. So send
        // this result directly: if it had to wait for a second slot, there could be a deadlock.
        if (!sending) sending = sendUnsent().catch(fail);
        else if (!isSendQueued) sending = sending.then(() => limitSends(sendUnsent)).catch(fail);
        return sending;
      };
      await limitSends(async () => {
        const { firstRead, stop } = watches.watch(target, { lane: caller.lane, onRows, onError: fail });
        onEnd(stop);
        await firstRead;
        // If the database is unreachable, `firstRead` ends without a result, and the first result arrives later.
        // `onRows` would then send it directly, without the limit. If `sending` is set, `onRows` uses `limitSends`.
        sending ??= Promise.resolve();
      });
    },
  };
}

/**
 * Returns a function that sends the result of a live document or query to the app: at first all of it, and then only
 * the documents that have changed.
 */
function createChangeSender(
  toVisible: (rows: Row[]) => Promise<FoundJson[]>,
  send: (update: SubscriptionUpdate) => void,
) {
  let sent: Map<string, JsonMap> | undefined;
  return async (rows: Row[]): Promise<void> => {
    const found = await toVisible(rows);
    const current = new Map(found.map(({ id, data }) => [id, data]));
    const ids = [...current.keys()];
    const changed = found.filter(({ id, data }) => !sameJson(data, sent?.get(id)));
    // Send nothing if the change only affects fields that this caller may not see.
    if (sent && !changed.length && ids.join('/') === [...sent.keys()].join('/')) return;
    sent = current;
    send({ ids, changed: Object.fromEntries(changed.map(({ id, data }) => [id, data])) });
  };
}

function checkWaiting(waiting: number, max: number): void {
  if (waiting >= max) throw new ServiceError('failed', 'Too many requests at once.');
}

function cacheReads(read: OtherDocuments['read']): OtherDocuments['read'] {
  const documents = new Map<Path, ReturnType<typeof read>>();
  return (path) => {
    const document = documents.get(path) ?? read(path);
    documents.set(path, document);
    return document;
  };
}

/**
 * Limits for one request, far above what the app needs. `queryLength` is the length of the encoded query in characters.
 */
const requestLimits = { conditions: 10, queryLength: 50_000, writes: 5000 };

function parseQuery(message: { query: Json }): Query {
  const { query, length } = decodeOrThrow(() => {
    const query = decodeQuery(message.query);
    // Encode the query again to measure its length. This also throws if a value is missing or infinite.
    return { query, length: JSON.stringify(encodeQuery(query)).length };
  });
  const { where = [], order = [] } = query;
  if (where.length + order.length > requestLimits.conditions || length > requestLimits.queryLength)
    throw new ServiceError('too-large', 'This query has too many conditions.');
  return query;
}

function decodeOrThrow<T>(decode: () => T): T {
  try {
    return decode();
  } catch {
    throw new ServiceError('invalid', 'This request is not valid.');
  }
}
