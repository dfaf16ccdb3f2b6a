import { mkdtemp, rm } from 'node:fs/promises';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import { startConsoleKey } from './access.tsx';

type RequestOptions = { path: string; headers?: Record<string, string>; form?: Record<string, string> };
type Answer = { status: number; text: string; cookie: string };

/** Uses `node:http`, because `fetch` cannot set the Host header. */
async function sendRequest({ path, headers = {}, form }: RequestOptions): Promise<Answer> {
  const { address } = await servicesForTests();
  return new Promise((resolve, reject) => {
    const type = form && { 'content-type': 'application/x-www-form-urlencoded' };
    const outgoingRequest = request(
      address + path,
      { method: form ? 'POST' : 'GET', headers: { 'accept-language': 'en', ...type, ...headers } },
      async (response) => {
        let text = '';
        for await (const piece of response) text += piece;
        const cookie = response.headers['set-cookie']?.[0]?.split(';')[0] ?? '';
        resolve({ status: response.statusCode ?? 0, text, cookie });
      },
    );
    outgoingRequest.on('error', reject).end(form && new URLSearchParams(form).toString());
  });
}

const proxyHeaders = { 'x-forwarded-for': '203.0.113.7' };

test.each([
  [200, 'a request from the same machine', {}],
  [403, 'a request that a proxy forwards', proxyHeaders],
  [403, 'a request with a foreign host name (DNS rebinding)', { host: 'attacker.example' }],
])('answers with status %i to %s', async (status, _, headers) => {
  const { status: got, text } = await sendRequest({
    path: '/console/documents',
    headers: headers as Record<string, string>,
  });
  expect(got).toBe(status);
  expect(text.includes('popover')).toBe(status === 200);
});

test('the key opens the console from another machine, and a wrong key does not', async () => {
  const { consoleAddress, address } = await servicesForTests();
  const wrong = await sendRequest({ path: '/console?key=1234', headers: proxyHeaders });
  expect([wrong.status, wrong.cookie]).toEqual([403, '']);

  const { cookie } = await sendRequest({ path: consoleAddress.slice(address.length), headers: proxyHeaders });
  expect((await sendRequest({ path: '/console/documents', headers: { ...proxyHeaders, cookie } })).status).toBe(200);
  const forged = { ...proxyHeaders, cookie: `${cookie.slice(0, -1)}x` };
  expect((await sendRequest({ path: '/console/documents', headers: forged })).status).toBe(403);
});

test('instances that start at the same time on one data folder share one key', async () => {
  const services = await servicesForTests();
  const dataDir = await mkdtemp(join(tmpdir(), 'vorlen-key-'));
  const start = () => startConsoleKey({ ...services, settings: { ...services.settings, dataDir } });
  const keys = (await Promise.all([start(), start(), start()])).map((started) => started?.consoleKey);
  expect(keys[0]).toHaveLength(32);
  expect(new Set(keys).size).toBe(1);
  await rm(dataDir, { recursive: true });
});

test('on a public address, the console and the choice of an identity need the key', async () => {
  const { settings, address, consoleKey } = await servicesForTests();
  const { url } = JSON.parse((await sendRequest({ path: '/get_elm_site' })).text);
  const path = url.slice(address.length);
  expect((await sendRequest({ path })).text).toContain('new-citizen');
  Object.assign(settings, { publicAddress: 'https://vorlen.test' });
  try {
    expect((await sendRequest({ path: '/console/documents' })).status).toBe(403);
    expect(await sendRequest({ path })).toMatchObject({
      status: 403,
      text: expect.not.stringContaining('new-citizen'),
    });
    expect((await sendRequest({ path, form: { person: 'new-citizen' } })).status).toBe(403);
    const { cookie, text } = await sendRequest({ path: `${path}?key=${consoleKey}` });
    expect(text).toContain(`url=${path}"`);
    expect((await sendRequest({ path, headers: { cookie } })).text).toContain('new-citizen');
    const chosen = await sendRequest({ path, headers: { cookie, origin: address }, form: { person: 'new-citizen' } });
    expect(chosen.status).toBe(200);
  } finally {
    Object.assign(settings, { publicAddress: undefined });
  }
});

test("documents can only be changed by the console's own forms, and never over a newer version", async () => {
  const { documents, address } = await servicesForTests();
  const uid = uniqueId();
  const path = `/console/documents/users/${uid}`;
  const sameOrigin = { origin: address };
  await documents.write({ kind: 'replace', path: `users/${uid}`, data: { full_name: '<script>alert(1)</script>' } });

  const page = await sendRequest({ path });
  expect(page.text).toContain('&lt;script&gt;alert(1)&lt;/script&gt;');
  expect(page.text).not.toContain('<script>alert');
  const version = /name="version" value="(\w+)"/.exec(page.text)?.[1] ?? '';

  const form = { text: '{ "full_name": "Sara" }', version };
  expect((await sendRequest({ path, form, headers: { origin: 'https://other.example' } })).status).toBe(403);
  expect((await sendRequest({ path, form, headers: { ...sameOrigin, 'sec-fetch-site': 'cross-site' } })).status).toBe(
    403,
  );
  expect((await sendRequest({ path, form: { ...form, text: '{ full_name' }, headers: sameOrigin })).status).toBe(400);
  expect(await documents.read(`users/${uid}`)).toEqual({ full_name: '<script>alert(1)</script>' });

  expect((await sendRequest({ path, form, headers: sameOrigin })).status).toBe(302);
  expect(await documents.read(`users/${uid}`)).toEqual({ full_name: 'Sara' });
  const late = await sendRequest({ path, form: { ...form, text: '{ "full_name": "late" }' }, headers: sameOrigin });
  expect(late.text).toContain('has changed since');
  expect(await documents.read(`users/${uid}`)).toEqual({ full_name: 'Sara' });

  expect((await sendRequest({ path, form: {}, headers: sameOrigin })).status).toBe(302);
  expect(await documents.read(`users/${uid}`)).toBeUndefined();
});

test('a document without a picture is listed with a placeholder that exists', async () => {
  const { documents } = await servicesForTests();
  const collection = uniqueId('collection');
  await documents.add(collection, { name: 'Sara' });
  const [, picture = ''] =
    /<img src="([^"]+)"/.exec((await sendRequest({ path: `/console/documents/${collection}` })).text) ?? [];
  expect((await sendRequest({ path: picture })).status).toBe(200);
});
