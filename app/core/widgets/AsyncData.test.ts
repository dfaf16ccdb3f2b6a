import { afterEach, expect, test, vi } from 'vitest';
import { CrashReports } from '#platform/crashReports.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import type { Page } from '../data/Page.ts';
import type { Subscribable } from '../data/subscribable.ts';
import { AsyncData } from './AsyncData.ts';
import { LiveData } from './LiveData.ts';
import { PagedList } from './lists/PagedList.ts';

const { documents } = await servicesForTests();

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('after returning to a screen, the previous value stays until a newer one has loaded', async () => {
  const answers: { resolve: (value: string) => void; reject: (error: Error) => void }[] = [];
  const data = new AsyncData(() => new Promise<string>((resolve, reject) => answers.push({ resolve, reject })));
  const snapshot = () => [data.state, data.value];
  const flushPromises = () => new Promise((done) => setTimeout(done));

  void data.start();
  answers[0]?.reject(new Error('no answer'));
  await flushPromises();
  expect(snapshot()).toEqual(['failed', undefined]);

  void data.reload();
  expect(snapshot()).toEqual(['loading', undefined]);
  void data.reload();
  answers[2]?.resolve('newer');
  await flushPromises();
  answers[1]?.resolve('older');
  await flushPromises();
  expect(snapshot()).toEqual(['done', 'newer']);

  void data.reload();
  answers[3]?.reject(new Error('no answer'));
  await flushPromises();
  expect(snapshot()).toEqual(['done', 'newer']);
});

test('live data follows its document until the screen closes, and fails if access is denied', async () => {
  const uid = uniqueId();
  await signInAs(uid, { uid, full_name: 'Sara' });
  const watch = (path: string) =>
    new LiveData(FirestoreService.instance.getDocumentStream({ path, builder: (map) => map?.full_name }));
  const own = watch(`users/${uid}`);
  const denied = watch(`users/${uniqueId()}/notifications/one`);
  own.start();
  denied.start();
  await vi.waitUntil(() => own.value === 'Sara' && own.state === 'done');
  await vi.waitUntil(() => denied.state === 'failed');

  await documents.write({ kind: 'update', path: `users/${uid}`, data: { full_name: 'Noura' } });
  await vi.waitUntil(() => own.value === 'Noura');
  own.dispose();
  await documents.write({ kind: 'update', path: `users/${uid}`, data: { full_name: 'Huda' } });
  await new Promise((done) => setTimeout(done, 100));
  expect(own.value).toBe('Noura');
});

test('live data fails if no value arrives in time, but shows a value that arrives later', () => {
  vi.useFakeTimers();
  let emit = (_: string) => {};
  const silent: Subscribable<string> = {
    subscribe: (next) => {
      emit = next;
      return () => {};
    },
  };
  const data = new LiveData(silent);
  data.start();
  expect(data.state).toBe('loading');
  vi.advanceTimersByTime(20_000);
  expect(data.state).toBe('failed');
  emit('late');
  expect([data.state, data.value]).toEqual(['done', 'late']);
});

test('a page that failed to load can be retried, and only unexpected errors are reported', async () => {
  const reports = vi.spyOn(CrashReports.prototype, 'report').mockReturnValue();
  const answers: (() => Page<string, number>)[] = [
    () => ({ items: [], hasFailed: true }),
    () => ({ items: ['first'], next: 1 }),
    () => {
      throw new TypeError('A page that cannot be read');
    },
    () => ({ items: ['second'] }),
  ];
  const cursors: (number | undefined)[] = [];
  const list = new PagedList<string, number>(async (next) => {
    cursors.push(next);
    return (answers.shift() as () => Page<string, number>)();
  });
  const snapshot = () => [list.items, list.hasFailed, list.hasMore, reports.mock.calls.length];

  await list.loadMore();
  expect(snapshot()).toEqual([[], true, true, 0]);
  await list.loadMore();
  expect(snapshot()).toEqual([['first'], false, true, 0]);
  await list.loadMore();
  expect(snapshot()).toEqual([['first'], true, true, 1]);
  await list.loadMore();
  expect(snapshot()).toEqual([['first', 'second'], false, false, 1]);
  expect(cursors).toEqual([undefined, undefined, 1, 1]);
});

test('after returning to a screen, a list reloads all pages read so far and keeps its items on failure', async () => {
  let stored = ['a', 'b', 'c', 'd', 'e'];
  let isOffline = false;
  const list = new PagedList<string, number>(async (start = 0) => {
    const end = start + 2;
    return { items: stored.slice(start, end), next: end < stored.length ? end : undefined, hasFailed: isOffline };
  });
  await list.loadMore();
  await list.loadMore();

  stored = ['b', 'C', 'd', 'e'];
  isOffline = true;
  await list.reload();
  expect([list.items, list.hasMore]).toEqual([['a', 'b', 'c', 'd'], true]);

  isOffline = false;
  await list.reload();
  expect([list.items, list.hasMore]).toEqual([['b', 'C', 'd', 'e'], false]);

  stored = ['b', 'C', 'd', 'e', 'f', 'g', 'h'];
  await list.reload();
  await Promise.all([list.reload(), list.loadMore()]);
  expect([list.items, list.hasMore]).toEqual([['b', 'C', 'd', 'e', 'f', 'g'], true]);
  await list.loadMore();
  expect(list.items).toEqual(stored);
});
