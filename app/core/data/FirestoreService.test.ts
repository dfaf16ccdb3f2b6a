import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { documents } from '#platform/documents.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { newId } from '#wire/newId.ts';
import type { StoredMap } from '#wire/values.ts';
import { Client } from '../models/Client.ts';
import type { DocumentQuery } from './DocumentQuery.ts';
import { FirestorePath } from './FirestorePath.ts';
import { FirestoreService } from './FirestoreService.ts';
import { firstValueOf } from './subscribable.ts';

const service = FirestoreService.instance;
const uid = uniqueId();
const collection = FirestorePath.userClientsCollection(uid);
const withId = (map: StoredMap | undefined, id: string) => map && { id, ...map };
const nameOf = (map: StoredMap | undefined) => map?.name;

let path: string;
beforeAll(() => signInAs(uid));
beforeEach(async () => {
  await service.deleteData({ path: collection });
  path = FirestorePath.userClientDocument(uid, newId());
});

const addAll = (...clients: StoredMap[]) =>
  Promise.all(clients.map((data) => service.addDocument({ path: collection, data })));
const read = () => service.getDocumentSnapshot({ path, builder: withId });

test('set merges, update needs an existing document, and only a reference replaces the whole document', async () => {
  await service.set({ path, data: { name: 'A', more: { a: 1 } } });
  await service.set({ path, data: { name: null, more: { b: 2 } } });
  expect(await read()).toMatchObject({ name: null, more: { a: 1, b: 2 } });
  await service.getDocumentReference(path).set({ name: 'B' });
  expect(await read()).toEqual({ id: path.split('/').at(-1), name: 'B' });

  await service.deleteDocument({ path });
  await expect(service.update({ path, data: { name: 'C' } })).rejects.toMatchObject({ code: 'document-deleted' });
  const list = { path, array: 'tags', data: ['a'] };
  await expect(service.addItemInArrayInDocument(list)).rejects.toMatchObject({ code: 'document-deleted' });
  await expect(service.removeSingleItemFromArrayInDocument(list)).rejects.toMatchObject({ code: 'document-deleted' });
  await expect(service.set({ path: 'regions/1', data: {} })).rejects.toMatchObject({ code: 'refused' });
});

test('the builder gets undefined and the id when the document does not exist', async () => {
  const builder = vi.fn(() => 'built');
  expect(await service.getDocumentSnapshot({ path, builder })).toBe('built');
  expect(builder).toHaveBeenCalledWith(undefined, path.split('/').at(-1));
});

test('checkIfDocumentExist is false for a missing document and for a path that cannot be read', async () => {
  await service.set({ path, data: {} });
  expect(await service.checkIfDocumentExist({ path })).toBe(true);
  expect(await service.checkIfDocumentExist({ path: `${path}x` })).toBe(false);
  expect(await service.checkIfDocumentExist({ path: collection })).toBe(false);
});

test('lists leave out documents that the builder returns undefined for, but getCollectionStream keeps undefined', async () => {
  await addAll({ name: 'A' }, {}, { name: 'B' });
  const options = { path: collection, builder: nameOf };
  expect((await service.getCollectionList(options)).sort()).toEqual(['A', 'B']);
  expect((await service.getCollectionListWithCondition(options)).sort()).toEqual(['A', 'B']);
  expect((await firstValueOf(service.getCollectionStreamWithCondition(options))).sort()).toEqual(['A', 'B']);
  expect((await firstValueOf(service.getCollectionStream(options))).sort()).toEqual(['A', 'B', undefined]);
});

test('an unreadable document is left out of the list, and only its path is logged', async () => {
  const [, broken] = await addAll({ full_name: 'A' }, { full_name: 4711 });
  const warnSpy = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const found = await service.getCollectionList({ path: collection, builder: (map, id) => Client.fromMap(map, id) });
  const logged = warnSpy.mock.calls.flat().join(' ');
  warnSpy.mockRestore();
  expect(found.map(({ fullName }) => fullName)).toEqual(['A']);
  expect(logged).toContain(`${collection}/${broken}`);
  expect(logged).not.toContain('4711');
});

test('a query returns at most 100 documents by default, and a list without a query returns all', async () => {
  await addAll(...Array.from({ length: 101 }, (_, n) => ({ n })));
  const numbers = { path: collection, builder: (map?: StoredMap) => map?.n };
  expect(await service.getCollectionListWithCondition({ ...numbers, limit: 5 })).toHaveLength(101);
  const inOrder = { ...numbers, queryBuilder: (query: DocumentQuery) => query.orderBy('n', 'descending') };
  expect(await service.getCollectionListWithCondition(inOrder)).toHaveLength(100);
  expect(await service.getCollectionListWithCondition({ ...inOrder, limit: 2, offset: [99] })).toEqual([98, 97]);
});

test('thousands of documents are updated and deleted in batches, and none is missed', async () => {
  const { documents: stored } = await servicesForTests();
  const clients = Array.from({ length: 2100 }, (_, n) => `${collection}/${n}`);
  await stored.write(...clients.map((path) => ({ kind: 'replace' as const, path, data: { seen: false } })));
  const write = vi.spyOn(documents, 'write');
  const seen = { key: 'seen', is: 'equal' as const, value: true };
  const unseen = (query: DocumentQuery) => query.where('seen', 'equal', false);
  await service.updateData({ path: collection, queryBuilder: unseen, data: { seen: true } });
  expect(await stored.count({ collection, where: [seen] })).toBe(2100);
  await service.deleteData({ path: collection });
  expect(await stored.count({ collection })).toBe(0);
  expect(write.mock.calls.map((writes) => writes.length)).toEqual([1000, 1000, 100, 1000, 1000, 100]);
  write.mockRestore();
});

test('a live document that cannot be read is reported as a failure, and later changes still arrive', async () => {
  const received: unknown[] = [];
  await service.set({ path, data: { full_name: 4711 } });
  const unsubscribe = service
    .getDocumentStream({ path, builder: (map, id) => Client.fromMap(map, id)?.fullName })
    .subscribe(
      (name) => received.push(name),
      (error) => received.push(error.name),
    );
  await vi.waitFor(() => expect(received).toEqual(['UnreadableValue']));
  await service.set({ path, data: { full_name: 'A' } });
  await vi.waitFor(() => expect(received).toEqual(['UnreadableValue', 'A']));
  unsubscribe();
});
