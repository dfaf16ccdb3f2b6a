import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { documents } from '#platform/documents.ts';
import { newPerson, servicesForTests, signInAs } from '#testing/services.ts';
import { newId } from '#wire/newId.ts';
import type { StoredMap } from '#wire/values.ts';
import { Client } from '../models/Client.ts';
import type { DocumentQuery } from './DocumentQuery.ts';
import { FirestorePath } from './FirestorePath.ts';
import { FirestoreService } from './FirestoreService.ts';
import { firstOf } from './live.ts';

const store = FirestoreService.instance;
const uid = newPerson();
const collection = FirestorePath.userClientsCollection(uid);
const asItIs = (map: StoredMap | undefined, id: string) => map && { id, ...map };
const nameOf = (map: StoredMap | undefined) => map?.name;

let path: string;
beforeAll(() => signInAs(uid));
beforeEach(async () => {
  await store.deleteData({ path: collection });
  path = FirestorePath.userClientDocument(uid, newId());
});

const addAll = (...clients: StoredMap[]) =>
  Promise.all(clients.map((data) => store.addDocument({ path: collection, data })));
const read = () => store.getDocumentSnapshot({ path, builder: asItIs });

test('set merges, update needs an existing document, and only a reference replaces the whole document', async () => {
  await store.set({ path, data: { name: 'A', more: { a: 1 } } });
  await store.set({ path, data: { name: null, more: { b: 2 } } });
  expect(await read()).toMatchObject({ name: null, more: { a: 1, b: 2 } });
  await store.getDocumentReference(path).set({ name: 'B' });
  expect(await read()).toEqual({ id: path.split('/').at(-1), name: 'B' });

  await store.deleteDocument({ path });
  await expect(store.update({ path, data: { name: 'C' } })).rejects.toMatchObject({ code: 'missing' });
  const list = { path, array: 'tags', data: ['a'] };
  await expect(store.addItemInArrayInDocument(list)).rejects.toMatchObject({ code: 'missing' });
  await expect(store.removeSingleItemFromArrayInDocument(list)).rejects.toMatchObject({ code: 'missing' });
  await expect(store.set({ path: 'regions/1', data: {} })).rejects.toMatchObject({ code: 'refused' });
});

test('the builder gets undefined and the id when the document does not exist', async () => {
  const builder = vi.fn(() => 'built');
  expect(await store.getDocumentSnapshot({ path, builder })).toBe('built');
  expect(builder).toHaveBeenCalledWith(undefined, path.split('/').at(-1));
});

test('checkIfDocumentExist is false for a missing document and for a path that cannot be read', async () => {
  await store.set({ path, data: {} });
  expect(await store.checkIfDocumentExist({ path })).toBe(true);
  expect(await store.checkIfDocumentExist({ path: `${path}x` })).toBe(false);
  expect(await store.checkIfDocumentExist({ path: collection })).toBe(false);
});

test('lists leave out documents that the builder returns undefined for, but getCollectionStream keeps undefined', async () => {
  await addAll({ name: 'A' }, {}, { name: 'B' });
  const asked = { path: collection, builder: nameOf };
  expect((await store.getCollectionList(asked)).sort()).toEqual(['A', 'B']);
  expect((await store.getCollectionListWithCondition(asked)).sort()).toEqual(['A', 'B']);
  expect((await firstOf(store.getCollectionStreamWithCondition(asked))).sort()).toEqual(['A', 'B']);
  expect((await firstOf(store.getCollectionStream(asked))).sort()).toEqual(['A', 'B', undefined]);
});

test('an unreadable document is left out of the list, and only its path is logged', async () => {
  const [, broken] = await addAll({ full_name: 'A' }, { full_name: 4711 });
  const warned = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const found = await store.getCollectionList({ path: collection, builder: (map, id) => Client.fromMap(map, id) });
  const logged = warned.mock.calls.flat().join(' ');
  warned.mockRestore();
  expect(found.map(({ fullName }) => fullName)).toEqual(['A']);
  expect(logged).toContain(`${collection}/${broken}`);
  expect(logged).not.toContain('4711');
});

test('a query returns at most 100 documents by default, and a list without a query returns all', async () => {
  await addAll(...Array.from({ length: 101 }, (_, n) => ({ n })));
  const numbers = { path: collection, builder: (map?: StoredMap) => map?.n };
  expect(await store.getCollectionListWithCondition({ ...numbers, limit: 5 })).toHaveLength(101);
  const inOrder = { ...numbers, queryBuilder: (query: DocumentQuery) => query.orderBy('n', 'descending') };
  expect(await store.getCollectionListWithCondition(inOrder)).toHaveLength(100);
  expect(await store.getCollectionListWithCondition({ ...inOrder, limit: 2, offset: [99] })).toEqual([98, 97]);
});

test('thousands of documents are updated and deleted in batches, and none is missed', async () => {
  const { documents: stored } = await servicesForTests();
  const clients = Array.from({ length: 2100 }, (_, n) => `${collection}/${n}`);
  await stored.write(...clients.map((path) => ({ kind: 'replace' as const, path, data: { seen: false } })));
  const write = vi.spyOn(documents, 'write');
  const seen = { key: 'seen', is: 'equal' as const, value: true };
  const unseen = (query: DocumentQuery) => query.where('seen', 'equal', false);
  await store.updateData({ path: collection, queryBuilder: unseen, data: { seen: true } });
  expect(await stored.count({ collection, where: [seen] })).toBe(2100);
  await store.deleteData({ path: collection });
  expect(await stored.count({ collection })).toBe(0);
  expect(write.mock.calls.map((writes) => writes.length)).toEqual([1000, 1000, 100, 1000, 1000, 100]);
  write.mockRestore();
});

test('a live document that cannot be read is reported as a failure, and later changes still arrive', async () => {
  const heard: unknown[] = [];
  await store.set({ path, data: { full_name: 4711 } });
  const stop = store.getDocumentStream({ path, builder: (map, id) => Client.fromMap(map, id)?.fullName }).listen(
    (name) => heard.push(name),
    (error) => heard.push(error.name),
  );
  await vi.waitFor(() => expect(heard).toEqual(['UnreadableValue']));
  await store.set({ path, data: { full_name: 'A' } });
  await vi.waitFor(() => expect(heard).toEqual(['UnreadableValue', 'A']));
  stop();
});
