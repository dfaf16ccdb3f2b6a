/*
 * Exercises the documents service through its public methods: values and writes, queries,
 * concurrency, watching, and then triggers and search indexes. The tests share one running service
 * and do not clean up, so they stay apart by using new random ids in their paths. Where the
 * outcome is not visible through the service itself, they look directly into the `waiting` and
 * `answered` tables. Triggers run apart from the write that causes them, so those tests wait for
 * `settled` or poll before they check results.
 */
import { beforeAll, describe, expect, test, vi } from 'vitest';
import { servicesForTests } from '#testing/services.ts';
import { ArrayRemoval, ArrayUnion, hasErrorCode, Increment, type Query, type Write } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import type { Change, Documents } from '../Services.ts';

let documents: Documents;
beforeAll(async () => {
  ({ documents } = await servicesForTests());
});

const newPath = () => `things/${newId()}`;
/**
 * This helper and the three below leave out the path, so that the same write can be spread into an
 * object with any path. `merge` and `update` also accept operations such as `Increment`, while
 * `create` and `replace` take plain stored values.
 */
const merge = (data: (Write & { kind: 'merge' })['data']) => ({ kind: 'merge' as const, data });
const create = (data: StoredMap) => ({ kind: 'create' as const, data });
const replace = (data: StoredMap) => ({ kind: 'replace' as const, data });
const update = (data: (Write & { kind: 'update' })['data']) => ({ kind: 'update' as const, data });

test('every type of value is read back unchanged', async () => {
  const path = newPath();
  const data = {
    nothing: null,
    number: 0.1,
    text: 'نص 🏠',
    moment: new Timestamp(-5, 999_999_999),
    place: new GeoPoint(24.7, 46.6),
    list: [new Timestamp(1), [null], { a: 1 }],
    map: { '@time': [1, 2], '': {} },
    onlyOne: { '@time': 'not a moment' },
  };
  await documents.write({ kind: 'replace', path, data });
  expect(await documents.read(path)).toEqual(data);
});

describe('a write', () => {
  // Each row holds a name, the document before the write, the write without its path, and the
  // expected document. Undefined means that the document does not exist.
  test.each<[string, StoredMap | undefined, Omit<Write, 'path'>, StoredMap | undefined]>([
    [
      'merges nested maps',
      { a: 1, m: { x: 1, y: { z: 1 } } },
      merge({ m: { y: { w: 2 } } }),
      { a: 1, m: { x: 1, y: { z: 1, w: 2 } } },
    ],
    ['stores null as a value', { a: 1 }, merge({ a: null }), { a: null }],
    ['creates a missing document when merging', undefined, merge({ a: 1 }), { a: 1 }],
    ['creates a document', undefined, create({ a: 1 }), { a: 1 }],
    ['replaces the whole document', { a: 1 }, replace({ b: 1 }), { b: 1 }],
    [
      'updates only the given keys, and replaces nested maps',
      { a: 1, m: { x: 1 } },
      update({ m: { y: 1 } }),
      { a: 1, m: { y: 1 } },
    ],
    ['deletes a document', { a: 1 }, { kind: 'delete' }, undefined],
    ['accepts the deletion of a missing document', undefined, { kind: 'delete' }, undefined],
    [
      'adds only missing values to a list',
      { l: [{ a: 1, b: 2 }, 1] },
      update({ l: new ArrayUnion([{ b: 2, a: 1 }, 2, 2]) }),
      { l: [{ a: 1, b: 2 }, 1, 2] },
    ],
    ['creates a missing list', {}, update({ l: new ArrayUnion(['a']) }), { l: ['a'] }],
    [
      'removes all occurrences from a list',
      { l: ['a', 'b', 'a'] },
      update({ l: new ArrayRemoval(['a']) }),
      { l: ['b'] },
    ],
    [
      'increments numbers, including missing ones',
      { n: 1 },
      merge({ n: new Increment(-3), m: { k: new Increment(2) } }),
      { n: -2, m: { k: 2 } },
    ],
  ])('%s', async (_, before, write, after) => {
    const path = newPath();
    if (before) await documents.write({ kind: 'replace', path, data: before });
    await documents.write({ ...write, path } as Write);
    expect(await documents.read(path)).toEqual(after);
  });

  test('creates a document only once when several callers try at the same time', async () => {
    const path = newPath();
    const tries = [1, 2, 3].map((n) => documents.write({ path, ...create({ n }) }));
    // Two of the three calls are meant to fail, and `Promise.all` would reject at the first
    // failure instead of collecting the outcomes.
    const outcomes = await Promise.allSettled(tries);
    expect(outcomes.filter(({ status }) => status === 'fulfilled')).toHaveLength(1);
    // A fulfilled outcome has no `reason`, so `Object` is there to let the types accept the
    // access.
    expect(outcomes.filter((outcome) => hasErrorCode(Object(outcome).reason, 'exists'))).toHaveLength(2);
  });

  test('that deletes a document keeps the documents in its subcollections', async () => {
    const path = newPath();
    // The second path lies below the first, but it is a document of its own and not a part of the
    // parent's data.
    await documents.write({ path, ...replace({}) }, { path: `${path}/parts/one`, ...replace({ a: 1 }) });
    await documents.write({ kind: 'delete', path });
    expect(await documents.read(`${path}/parts/one`)).toEqual({ a: 1 });
  });

  test('to several documents is atomic', async () => {
    const [first, missing] = [newPath(), newPath()];
    // The first write would succeed alone. The second updates a missing document, so the first
    // must not be stored either.
    const writes: Write[] = [
      { path: first, ...merge({ a: 1 }) },
      { path: missing, ...update({ a: 1 }) },
    ];
    await expect(documents.write(...writes)).rejects.toMatchObject({ code: 'document-deleted' });
    expect(await documents.read(first)).toBeUndefined();
  });

  // The last column is the expected error code. Undefined means that the write must fail, whatever
  // the code.
  test.each([
    ['a text with a null character', newPath(), { a: '\u0000' }, 'invalid'],
    ['an infinite number', newPath(), { a: Number.POSITIVE_INFINITY }, undefined],
    ['a document that is too large', newPath(), { a: 'x'.repeat(1_000_001) }, 'too-large'],
    ['the path of a collection', 'things', {}, 'invalid'],
    ['a path with an empty segment', 'things//a/b', {}, 'invalid'],
  ])('refuses %s', async (_, path, data, code) => {
    const good = newPath();
    // Both writes start before either is awaited, so the valid one is under way together with the
    // refused one.
    const both = [documents.write({ path, ...merge(data) }), documents.write({ path: good, ...merge({ a: 1 }) })];
    await expect(both[0]).rejects.toMatchObject(code ? { code } : {});
    // A refused write does not affect others that arrive at the same time.
    await both[1];
    expect(await documents.read(good)).toEqual({ a: 1 });
  });
});

describe('a query', () => {
  // This is evaluated once, so the setup below and the tests in this block use the same
  // collection.
  const collection = `things/${newId()}/found`;
  const moment = (seconds: number) => new Timestamp(1_700_000_000 + seconds);
  beforeAll(async () => {
    // The differences are deliberate: b and c have equal times, the price of d is a text, and e
    // lacks most keys. The conditions below can therefore tell a missing key from null, and a
    // number from a text that looks like one.
    const stored: Record<string, StoredMap> = {
      a: { kind: 'flat', price: 100, tags: ['new', 'sea'], at: moment(1), parent: null },
      b: { kind: 'flat', price: 9, tags: [], at: moment(2), parent: 'a', owner: { uid: 'sara' } },
      c: { kind: 'villa', price: 100, at: moment(2), deleted: true },
      d: { kind: 'villa', price: '100', at: moment(3), deleted: false },
      e: { kind: 'land' },
    };
    const writes = Object.entries(stored).map(([id, data]) => ({ path: `${collection}/${id}`, ...replace(data) }));
    await documents.write(...writes);
  });

  // The last column joins the expected one-letter ids in order. For the two keys `at` and
  // descending `kind`, a comes first with time 1; b and c share time 2, where villa precedes flat,
  // so c comes before b; d follows with time 3. That gives 'acbd', and e is left out because it
  // has no time. When only `at` is given, equal times are ordered by ascending id, even if the
  // times descend, as in 'dbca'.
  test.each<[string, Omit<Query, 'collection'>, string]>([
    ['all documents', {}, 'abcde'],
    ['equal values', { where: [{ key: 'kind', is: 'equal', value: 'flat' }] }, 'ab'],
    ['null, but not missing values', { where: [{ key: 'parent', is: 'equal', value: null }] }, 'a'],
    ['different values, but not missing ones', { where: [{ key: 'deleted', is: 'not-equal', value: true }] }, 'd'],
    ['lists that contain a value', { where: [{ key: 'tags', is: 'array-contains', value: 'sea' }] }, 'a'],
    ['one of several values', { where: [{ key: 'kind', is: 'in', value: ['land', 'villa'] }] }, 'cde'],
    ['greater values of the same type', { where: [{ key: 'price', is: 'greater', value: 9 }] }, 'ac'],
    ['times up to a limit', { where: [{ key: 'at', is: 'at-most', value: moment(2) }] }, 'abc'],
    ['values inside a map', { where: [{ key: 'owner.uid', is: 'equal', value: 'sara' }] }, 'b'],
    [
      'documents that meet two conditions',
      {
        where: [
          { key: 'kind', is: 'equal', value: 'flat' },
          { key: 'price', is: 'less', value: 50 },
        ],
      },
      'b',
    ],
    ['documents in order, without those that lack the key', { order: [{ key: 'at', descending: true }] }, 'dbca'],
    ['documents in the order of two keys', { order: [{ key: 'at' }, { key: 'kind', descending: true }] }, 'acbd'],
    ['a limited number of documents', { order: [{ key: 'at' }], limit: 2 }, 'ab'],
    ['documents after a value', { order: [{ key: 'at' }], after: [moment(2)] }, 'd'],
    ['documents after one of several with equal values', { order: [{ key: 'at' }], after: [moment(2), 'b'] }, 'cd'],
    ['documents after an id', { after: ['c'] }, 'de'],
    ['nothing for a key that contains SQL', { where: [{ key: "a' OR 1=1 --", is: 'equal', value: "'" }] }, ''],
  ])('finds %s', async (_, query, ids) => {
    const found = await documents.query({ collection, ...query });
    expect(found.map(({ id }) => id).join('')).toBe(ids);
    // Each id is one letter, so the length of the text is the number of documents.
    if (!query.limit) expect(await documents.count({ collection, ...query })).toBe(ids.length);
  });

  test.each<[string, Omit<Query, 'collection'>]>([
    ['more than ten values in a condition', { where: [{ key: 'a', is: 'in', value: Array(11).fill(1) }] }],
    ['an unknown condition', { where: [{ key: 'a', is: 'like' as 'equal', value: 1 }] }],
    ['a start position without an order', { after: [1, 'a'] }],
    ['a fractional limit', { limit: 0.5 }],
  ])('refuses %s', async (_, query) => {
    // The async wrapper turns an error that `query` throws directly into a rejection, so both ways
    // of failing are accepted.
    await expect(async () => documents.query({ collection, ...query })).rejects.toMatchObject({ code: 'invalid' });
  });
});

describe('concurrent writes', () => {
  test('lose no increment', async () => {
    const path = newPath();
    // The 50 writes start together. If two of them were computed from the same earlier state, one
    // increment would vanish and the total would be below 50.
    await Promise.all(Array.from({ length: 50 }, () => documents.write({ path, ...merge({ n: new Increment(1) }) })));
    expect(await documents.read(path)).toEqual({ n: 50 });
  });

  test('in transactions are based on the current state of the documents', async () => {
    const [counter, collection] = [newPath(), `things/${newId()}/numbers`];
    // Reads the last number, stores the next one and adds a document named after it. If two
    // transactions both read 4, both would return 5 and write the same path, so the set and the
    // collection would each hold fewer than 20.
    const take = () =>
      documents.transaction(async ({ read, write }) => {
        const next = (((await read(counter))?.next as number | undefined) ?? 0) + 1;
        await write({ path: counter, ...merge({ next }) }, { path: `${collection}/${next}`, ...merge({}) });
        return next;
      });
    const numbers = await Promise.all(Array.from({ length: 20 }, take));
    expect(new Set(numbers).size).toBe(20);
    expect(await documents.count({ collection })).toBe(20);
  });

  test('that store a document count never leave an outdated one', async () => {
    const [path, collection] = [newPath(), `things/${newId()}/counted`];
    // The stored count depends on a whole query, not on a document that the transaction has read
    // by path. If a transaction that counted 9 documents could still store its result after one
    // that counted 10, the final value would be 9.
    const addAndCount = async () => {
      await documents.add(collection, {});
      await documents.transaction(async ({ query, write }) => {
        await write({ path, ...merge({ count: (await query({ collection })).length }) });
      });
    };
    await Promise.all(Array.from({ length: 10 }, addAndCount));
    expect(await documents.read(path)).toEqual({ count: 10 });
  });
});

test('watching a document reports its state, then each change, but not writes that change nothing', async () => {
  const path = newPath();
  const seen: unknown[] = [];
  const stop = documents.watch(path, (document) => seen.push(document));
  // Compares only the latest state, and polls every millisecond because the changes arrive some
  // time after the write.
  const arrives = (state: unknown) => expect.poll(() => seen.at(-1), { interval: 1 }).toEqual(state);
  // Wait for the initial report before writing. Otherwise the first state seen could already be {
  // a: 1 }, and the list at the end would differ.
  await expect.poll(() => seen).toEqual([undefined]);
  await documents.write({ path, ...merge({ a: 1 }) });
  await arrives({ a: 1 });
  // This stores the value that is already there, so it must not add a second { a: 1 } to `seen`.
  await documents.write({ path, ...merge({ a: 1 }) });
  await documents.write({ path, ...update({ a: 2 }) });
  await arrives({ a: 2 });
  stop();
  await documents.write({ kind: 'delete', path });
  // The deletion came after `stop`, so no undefined follows at the end.
  expect(seen).toEqual([undefined, { a: 1 }, { a: 2 }]);
});

describe('triggers and search indexes', () => {
  test('a trigger receives the path and the change, and can write documents', async () => {
    // A random top-level collection keeps the trigger from matching documents of other tests.
    const home = newId();
    const changes: Change[] = [];
    documents.addTrigger({
      name: `count ${home}`,
      path: `${home}/{thing}/parts/{part}`,
      run: async ({ documents }, change) => {
        changes.push(change);
        const count = await documents.count({ collection: `${home}/${change.params.thing}/parts` });
        // This path has two segments and the trigger's pattern has four, so the trigger does not
        // start itself again.
        await documents.write({ path: `${home}/${change.params.thing}`, ...merge({ count }) });
      },
    });
    await documents.write({ path: `${home}/a/parts/b`, ...merge({ n: 1 }) });
    // Repeats the first write without changing anything. Three writes therefore lead to two
    // recorded changes.
    await documents.write({ path: `${home}/a/parts/b`, ...merge({ n: 1 }) });
    await documents.write({ path: `${home}/a/parts/b`, ...merge({ n: 2 }) });
    // The trigger may still be running after the write has returned, so wait before reading the
    // count that it stores.
    await documents.settled();
    expect(await documents.read(`${home}/a`)).toEqual({ count: 1 });
    const params = { thing: 'a', part: 'b' };
    const path = `${home}/a/parts/b`;
    expect(changes).toEqual([
      { path, params, before: undefined, after: { n: 1 } },
      { path, params, before: { n: 1 }, after: { n: 2 } },
    ]);
  });

  test('a failed trigger does not undo the write, logs no document data, and is retried once it is due', async () => {
    const { sql } = await servicesForTests();
    const home = newId();
    const name = `fails ${home}`;
    let tries = 0;
    // Keeps the expected error out of the test output and records it for the checks below.
    const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
    documents.addTrigger({
      name,
      path: `${home}/{thing}`,
      // Fails at the first run only, so the retry can succeed. The secret is attached to the error
      // to show that the log leaves it out.
      run: async (_, { after }) => {
        // Database errors include the stored values in `detail`.
        if (++tries === 1) throw Object.assign(new Error('It holds too much'), { detail: after?.secret });
      },
    });
    await documents.write({ path: `${home}/a`, ...merge({ secret: '4711' }) });
    await documents.settled();
    expect(await documents.read(`${home}/a`)).toEqual({ secret: '4711' });
    const lines = logged.mock.calls.flat().join(' ');
    logged.mockRestore();
    expect(lines).toContain(`${name} failed for ${home}/a: Error: It holds too much`);
    expect(lines).not.toContain('4711');
    const waiting = () => sql.query('SELECT tries FROM waiting WHERE trigger = $1', [name]);
    // The failed run stays in the table with one try counted, which is what makes a retry
    // possible.
    expect(await waiting()).toEqual([{ tries: 1 }]);
    // A due time this far ahead means that the clock was set back, so the run is retried right away.
    await sql.query("UPDATE waiting SET due = now() + interval '1 hour' WHERE trigger = $1", [name]);
    // The row disappears once the second run has succeeded.
    await vi.waitFor(async () => expect(await waiting()).toEqual([]), 15_000);
    expect(tries).toBe(2);
  });

  test('leftover trigger runs are retried in batches, and dropped if their document is still missing at the last attempt', async () => {
    const { sql } = await servicesForTests();
    const name = `misses ${newId()}`;
    const left = 1200;
    // `all` counts the runs. `now` is the number of runs in progress, and `most` is the highest
    // value that it has reached.
    const [tries, atOnce] = [{ all: 0 }, { now: 0, most: 0 }];
    const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
    // Puts the runs directly into the table, as if they were left over from earlier. Run 1 has one
    // try behind it and the other 1199 have nine, so one more failure is the last for those but
    // not for run 1.
    await sql.query(
      `INSERT INTO waiting (trigger, path, due, tries)
       SELECT $1, 'missing/' || n, now(), CASE WHEN n = 1 THEN 1 ELSE 9 END FROM generate_series(1, $2::int) AS n`,
      [name, left],
    );
    documents.addTrigger({
      name,
      path: 'missing/{thing}',
      run: async ({ documents }, { path }) => {
        tries.all++;
        atOnce.most = Math.max(atOnce.most, ++atOnce.now);
        // The document is missing, so the update fails and with it the run. `finally` lowers the
        // counter in that case too and passes the error on.
        await documents.write({ path, ...update({}) }).finally(() => atOnce.now--);
      },
    });
    const waiting = () => sql.query('SELECT path FROM waiting WHERE trigger = $1', [name]);
    await vi.waitFor(async () => expect(await waiting()).toEqual([{ path: 'missing/1' }]), 15_000);
    logged.mockRestore();
    // Each leftover run was tried once: 1199 were dropped after it, and run 1 is still waiting for
    // a later attempt.
    expect(tries.all).toBe(left);
    expect(atOnce.most).toBeLessThanOrEqual(500);
  });

  test('a search index is stored in the same transaction as the document', async () => {
    const { sql } = await servicesForTests();
    const home = newId();
    documents.addIndex({
      path: `${home}/{thing}`,
      // The index must write through `inTransaction`. A row written through another connection
      // would remain when the document's transaction is rolled back.
      write: async (inTransaction, written) => {
        for (const { id, document } of written) {
          // The row is inserted before the error is thrown, so the test shows that it is undone
          // and not merely skipped.
          await inTransaction.query('INSERT INTO answered VALUES ($1)', [`${home} ${id}`]);
          if (document?.breaks) throw new Error('This cannot be found.');
        }
      },
    });
    await documents.write({ path: `${home}/good`, ...merge({}) });
    await expect(documents.write({ path: `${home}/bad`, ...merge({ breaks: true }) })).rejects.toThrow();
    expect(await documents.read(`${home}/bad`)).toBeUndefined();
    // Other rows may be in this table, so select those that begin with this test's random id.
    const indexed = await sql.query('SELECT request FROM answered WHERE starts_with(request, $1)', [home]);
    expect(indexed).toEqual([{ request: `${home} good` }]);
  });
});
