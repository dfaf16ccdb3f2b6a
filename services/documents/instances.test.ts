import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import { servicesForTests } from '#testing/services.ts';
import { hasErrorCode, Increment } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import { DatabaseUnavailableError } from '../sql/sql.ts';
import { type RunningServices, startServices } from '../start.ts';

const { DATABASE_URL } = process.env;

describe.runIf(DATABASE_URL)('two instances on one database', () => {
  let one: RunningServices;
  let two: RunningServices;
  beforeAll(async () => {
    one = await servicesForTests();
    two = await startServices({ ...one.settings, port: 0 });
  });
  afterAll(() => two?.close());

  test('notify each other’s listeners of changes', async () => {
    const path = `things/${newId()}`;
    const seen: unknown[] = [];
    const stop = two.documents.watch(path, (document) => seen.push(document?.n));
    await expect.poll(() => seen).toEqual([undefined]);
    await one.documents.write({ kind: 'merge', path, data: { n: 1 } });
    await expect.poll(() => seen).toEqual([undefined, 1]);
    stop();
  });

  test('notify each other again if the database connection was lost', async () => {
    const path = `things/${newId()}`;
    const seen: unknown[] = [];
    const stop = two.documents.watch(path, (document) => seen.push(document?.n));
    await expect.poll(() => seen).toEqual([undefined]);
    const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
    const { query } = one.sql;
    const spy = vi.spyOn(one.sql, 'query').mockImplementation((text, values) => {
      if (!text.includes('pg_notify')) return query(text, values);
      spy.mockRestore();
      return Promise.reject(new DatabaseUnavailableError());
    });
    await one.documents.write({ kind: 'merge', path, data: { n: 1 } });
    expect(logged).toHaveBeenCalledOnce();
    await expect.poll(() => seen).toEqual([undefined, 1]);
    logged.mockRestore();
    stop();
  });

  test('lose no concurrent write to the same document', async () => {
    const path = `things/${newId()}`;
    const raise = ({ documents }: RunningServices) =>
      documents.write({ kind: 'merge', path, data: { n: new Increment(1) } });
    await Promise.all(Array.from({ length: 40 }, (_, n) => raise(n % 2 ? one : two)));
    expect(await one.documents.read(path)).toEqual({ n: 40 });
  });

  test('create a document only once when both try at the same time', async () => {
    const path = `things/${newId()}`;
    const create = ({ documents }: RunningServices) =>
      documents.write({ kind: 'create', path, data: {} }).catch((error) => hasErrorCode(error, 'exists'));
    expect((await Promise.all([one, two, one, two].map(create))).toSorted()).toEqual([true, true, true, undefined]);
  });
});
