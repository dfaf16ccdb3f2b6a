// The document database: documents by path, live documents and queries, access rules for the app, and triggers that run
// after writes.

import { documentsTopic, type JsonMap } from '#wire/documentMessages.ts';
import type { Path, Write } from '#wire/documents.ts';
import { decodeMap, encodeMap } from '#wire/encoding.ts';
import { newId } from '#wire/newId.ts';
import { guestLaneOf, limitBody, requestOf } from '../http.ts';
import { tokenOf } from '../identity/identity.ts';
import { logFailure } from '../logFailure.ts';
import { Access } from '../rules/access.ts';
import { rules } from '../rules/rules.ts';
import type { Documents, SearchIndex, StartService } from '../Services.ts';
import { answerApp } from './answerApp.ts';
import { applyWrite } from './applyWrite.ts';
import { joinInstances } from './instances.ts';
import { splitDocumentPath } from './paths.ts';
import { matcher } from './patterns.ts';
import { type Attempt, type Row, Store } from './store.ts';
import { Triggers } from './triggers.ts';
import { Watches } from './watches.ts';

export const startDocuments: StartService = async (services) => {
  const triggers = new Triggers(services);
  const indexes: { holds: (path: Path) => boolean; write: SearchIndex['write'] }[] = [];
  const store: Store = new Store(services.sql, {
    triggersOf: (path) => triggers.namesFor(path),
    isIndexed: (path) => indexes.some(({ holds }) => holds(path)),
    index: async (sql, changes) => {
      for (const { holds, write } of indexes) {
        const its = changes.filter(({ path }) => holds(path));
        const written = its.map(({ path, after }) => ({
          id: splitDocumentPath(path).id,
          document: decodeDocument(after),
        }));
        if (written.length > 0) await write(sql, written);
      }
    },
    stored: async (outcomes) => {
      for (const { path, row, runs } of outcomes) {
        watches.changed(path, row);
        void triggers.run(runs);
      }
      await tellOthers(outcomes.map(({ path }) => path));
    },
    storedBefore: async (paths) => {
      for (const path of paths) watches.changedElsewhere(path).catch(() => watches.lookAgain());
      await tellOthers(paths);
    },
  });
  const watches = new Watches(store, services.queryQueue);
  await store.open();
  const tellOthers = await joinInstances(services, {
    changed: (path) => watches.changedElsewhere(path),
    missed: () => watches.lookAgain(),
  });
  await triggers.open();
  await services.runHourly(() => store.forgetOldRequests());
  const topic = answerApp(store, watches, new Access(rules), services.queryQueue);
  services.live.addTopic(documentsTopic, topic);
  // A closing page can still send an HTTP request after its socket is gone.
  services.http.post('/services/documents', limitBody(10_000), async (context) => {
    const { uid } = await services.identity.callerOf(tokenOf(context));
    const caller = { uid, lane: uid ?? guestLaneOf(requestOf(context), services.settings) };
    return context.json(await topic.request(caller, await context.req.json().catch(() => null), newId()));
  });

  const write = async (...writes: Write[]) => {
    const paths = writes.map(({ path }) => path);
    await store.attempt(paths, undefined, (attempt) => writeAll(attempt, writes));
  };
  const documents: Documents = {
    read: async (path) => decodeDocument((await store.read(path))?.data),
    query: async (query) => (await store.query(query)).map(foundDocument),
    count: (query) => store.count(query),
    sum: (query, path, variables) => store.sum(query, path, variables),
    deleteSilently: (query) => store.forget(query),
    write,
    add: async (collection, data) => {
      const id = newId();
      await write({ kind: 'create', path: `${collection}/${id}`, data });
      return id;
    },
    newId,
    transaction: (work) =>
      store.attempt([], undefined, (attempt) =>
        work({
          read: async (path) => decodeDocument(await attempt.document(path)),
          query: async (query) => (await attempt.query(query)).map(foundDocument),
          write: (...writes) => writeAll(attempt, writes),
        }),
      ) as ReturnType<typeof work>,
    watch: (path, changed) =>
      watches.watch(
        { read: path },
        {
          see: async ([row]) => changed(decodeDocument(row?.data)),
          fail: (error) => logFailure(`Stopped watching ${path}:`, error),
        },
      ),
    addTrigger: (trigger) => triggers.add(trigger),
    addIndex: ({ path: pattern, write }) => {
      const at = matcher(pattern);
      indexes.push({ holds: (path) => at(path) !== undefined, write });
    },
    settled: () => triggers.settled(),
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
