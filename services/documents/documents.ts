// The document database: documents by path, live documents and queries, access rules for the app, and triggers that run
// after writes.

import { documentsTopic } from '#wire/documentMessages.ts';
import type { Path, Write } from '#wire/documents.ts';
import { decodeMap, encodeMap, type JsonMap } from '#wire/encoding.ts';
import { newId } from '#wire/newId.ts';
import { guestLaneOf, limitBody, requestOf } from '../http.ts';
import { tokenOf } from '../identity/identity.ts';
import { logFailure } from '../logFailure.ts';
import { Access } from '../rules/access.ts';
import { rules } from '../rules/rules.ts';
import type { Documents, SearchIndex, StartService } from '../Services.ts';
import { applyWrite } from './applyWrite.ts';
import { createDocumentsTopic } from './createDocumentsTopic.ts';
import { connectInstances } from './instances.ts';
import { pathMatcher } from './pathMatcher.ts';
import { splitDocumentPath } from './paths.ts';
import { type Attempt, type Row, Store } from './store.ts';
import { TriggerRunner } from './TriggerRunner.ts';
import { Watches } from './watches.ts';

export const startDocuments: StartService = async (services) => {
  const triggerRunner = new TriggerRunner(services);
  const indexes: { matches: (path: Path) => boolean; write: SearchIndex['write'] }[] = [];
  const store: Store = new Store(services.sql, {
    triggersOf: (path) => triggerRunner.namesFor(path),
    isIndexed: (path) => indexes.some(({ matches }) => matches(path)),
    updateIndexes: async (sql, changes) => {
      for (const { matches, write } of indexes) {
        const matching = changes.filter(({ path }) => matches(path));
        const written = matching.map(({ path, after }) => ({
          id: splitDocumentPath(path).id,
          document: decodeDocument(after),
        }));
        if (written.length > 0) await write(sql, written);
      }
    },
    onStored: async (outcomes) => {
      for (const { path, row, runs } of outcomes) {
        watches.onChange(path, row);
        void triggerRunner.run(runs);
      }
      await notifyOtherInstances(outcomes.map(({ path }) => path));
    },
    onRepeatedRequest: async (paths) => {
      for (const path of paths) watches.onRemoteChange(path).catch(() => watches.reloadAll());
      await notifyOtherInstances(paths);
    },
  });
  const watches = new Watches(store, services.queryQueue);
  await store.createTables();
  const notifyOtherInstances = await connectInstances(services, {
    onChange: (path) => watches.onRemoteChange(path),
    onMissedChanges: () => watches.reloadAll(),
  });
  await triggerRunner.start();
  services.runHourly('Deleting old request ids', () => store.deleteOldRequests());
  const topic = createDocumentsTopic(store, watches, new Access(rules), services.queryQueue);
  services.live.addTopic(documentsTopic, topic);
  // Pages that are being closed send their last writes by HTTP, because their socket may already be gone.
  services.http.post('/services/documents', limitBody(10_000), async (context) => {
    const { uid } = await services.identity.callerOf(tokenOf(context));
    const caller = { uid, lane: uid ?? guestLaneOf(requestOf(context), services.settings) };
    return context.json(await topic.request(caller, await context.req.json().catch(() => null), newId()));
  });

  const write = async (...writes: Write[]) => {
    const paths = writes.map(({ path }) => path);
    await store.runAttempts(paths, undefined, (attempt) => writeAll(attempt, writes));
  };
  const documents: Documents = {
    read: async (path) => decodeDocument((await store.read(path))?.data),
    query: async (query) => (await store.query(query)).map(foundDocument),
    count: (query) => store.count(query),
    sum: (query, path, variables) => store.sum(query, path, variables),
    deleteSilently: (query) => store.delete(query),
    write,
    add: async (collection, data) => {
      const id = newId();
      await write({ kind: 'create', path: `${collection}/${id}`, data });
      return id;
    },
    newId,
    transaction: (work) =>
      store.runAttempts([], undefined, (attempt) =>
        work({
          read: async (path) => decodeDocument(await attempt.document(path)),
          query: async (query) => (await attempt.query(query)).map(foundDocument),
          write: (...writes) => writeAll(attempt, writes),
        }),
      ) as ReturnType<typeof work>,
    watch: (path, onChange) =>
      watches.watch(
        { read: path },
        {
          onRows: async ([row]) => onChange(decodeDocument(row?.data)),
          onError: (error) => logFailure(`Stopped watching ${path}:`, error),
        },
      ).stop,
    addTrigger: (trigger) => triggerRunner.add(trigger),
    addIndex: ({ path: pattern, write }) => {
      const matchPath = pathMatcher(pattern);
      indexes.push({ matches: (path) => matchPath(path) !== undefined, write });
    },
    settled: () => triggerRunner.settled(),
  };
  return { documents };
};

async function writeAll(attempt: Attempt, writes: Write[]): Promise<void> {
  for (const write of writes) {
    const after = applyWrite(decodeDocument(await attempt.document(write.path)), write);
    attempt.write(write.path, after && encodeMap(after));
  }
}

function decodeDocument(document: JsonMap | undefined) {
  return document && decodeMap(document);
}

function foundDocument({ collection, id, data }: Row) {
  return { id, path: `${collection}/${id}` as Path, data: decodeMap(data) };
}
