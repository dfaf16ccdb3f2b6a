import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { setServicesAddress } from '#platform/address.ts';
import { callFunction, callQueryFunction } from '#platform/functions.ts';
import { identity } from '#platform/identity.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { ServiceError } from '#wire/documents.ts';
import { openHttp } from '../http.ts';
import { callable } from './Callable.ts';
import { addCallables } from './functions.ts';

const services = await servicesForTests();
const done: unknown[] = [];

const rate = callable({
  name: 'rate',
  region: 'europe-west3',
  requiresSignIn: true,
  parameters: { rated: 'text', stars: 'number', fair: 'boolean', why: 'any' },
  async run(_, { uid, args }) {
    done.push(args);
    return `${uid} gave ${args.rated.toUpperCase()} ${args.stars.toFixed(1)}`;
  },
});
const look = callable({
  name: 'look',
  region: 'europe-west3',
  requiresSignIn: false,
  parameters: {},
  run: async (_, { uid }) => uid ?? null,
});
const fail = callable({
  name: 'fail',
  region: 'europe-west3',
  requiresSignIn: false,
  parameters: {},
  async run(_, { args }) {
    if ('known' in args) throw new ServiceError('missing', 'There is no such order.');
    throw new Error('a secret of the database');
  },
});

// Use a separate server, because functions cannot be added to one that is already running.
const server = await openHttp({ ...services.settings, port: 0 });
beforeAll(() => {
  addCallables({ ...services, http: server.http }, [rate, look, fail]);
  server.http.post('/services/functions/echo/', (context) =>
    context.json({ ...context.req.query(), token: context.req.header('authorization') ?? null }, 500),
  );
  server.markReady();
});
afterAll(() => server.close());

const given = { rated: 'omar', stars: 4, fair: true, why: ['fast'] };

/** Signs in at the services, and then sends function calls to the server above. */
async function as(uid: string | undefined) {
  setServicesAddress(services.address);
  identity.signOut();
  if (uid) await signInAs(uid);
  setServicesAddress(server.address);
}
afterAll(() => as(undefined).then(() => setServicesAddress(services.address)));

test('a function gets its arguments and the caller, and the app gets its result', async () => {
  const uid = uniqueId();
  await as(uid);
  expect(await callFunction('europe-west3', 'rate', given)).toBe(`${uid} gave OMAR 4.0`);
  expect(await callFunction('europe-west3', 'look')).toBe(uid);
  await as(undefined);
  expect(await callFunction('europe-west3', 'look')).toBeNull();
});

test('a call with a missing or invalid argument is refused, and the error names the argument', async () => {
  await as(uniqueId());
  done.length = 0;
  for (const [values, message] of [
    [{ ...given, rated: undefined }, '"rated" is missing.'],
    [{ ...given, rated: null }, '"rated" is missing.'],
    [{ ...given, stars: '4' }, '"stars" must be of type "number".'],
    [{ ...given, fair: 1 }, '"fair" must be of type "boolean".'],
  ] as const)
    await expect(callFunction('europe-west3', 'rate', values as never)).rejects.toMatchObject({
      code: 'invalid',
      message,
    });
  await as(undefined);
  await expect(callFunction('europe-west3', 'rate', given)).rejects.toMatchObject({ code: 'refused' });
  expect(done).toEqual([]);
});

test('the app gets the message of a ServiceError, but no details of other errors', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  await as(undefined);
  const failure = (...call: Parameters<typeof callFunction>) =>
    callFunction(...call).catch(({ code, message }) => ({ code, message }));
  expect(await failure('europe-west3', 'fail', { known: 1 })).toEqual({
    code: 'missing',
    message: 'There is no such order.',
  });
  expect(await failure('europe-west3', 'fail')).toEqual({
    code: 'failed',
    message: 'Something went wrong on the server.',
  });
  // Late failures from other test files may be logged too.
  expect(log.mock.calls.filter((said) => `${said}`.includes('a secret of the database'))).toHaveLength(1);
  log.mockRestore();
  expect(await failure('us-central1', 'rate', given)).toMatchObject({ code: 'missing' });
  setServicesAddress('http://127.0.0.1:1');
  expect(await failure('europe-west3', 'look')).toMatchObject({ code: 'offline' });
});

test('arguments in the query string arrive unchanged, and the answer is returned whatever its status is', async () => {
  await as(uniqueId());
  const values = { title: 'a & b = 50 % + ج', body: '' };
  expect(await callQueryFunction('echo/', values)).toEqual({ ...values, token: `Bearer ${await identity.token()}` });
  await expect(callQueryFunction('nothing', values)).rejects.toMatchObject({ code: 'missing' });
});
