import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach, beforeAll, expect, test } from 'vitest';
import { setServicesAddress } from '#platform/address.ts';
import { servicesForTests } from '#testing/services.ts';
import { GeoPoint } from '#wire/values.ts';
import { GoogleMapsRepo } from './GoogleMapsRepo.ts';

const { instance: repo } = GoogleMapsRepo;

beforeAll(async () => void (await servicesForTests()));

test('a suggested city can be resolved to its location', async () => {
  const [first = ''] = await repo.getSuggestion('الرياض', 'ar');
  expect(first).toContain('الرياض');
  const place = await repo.getLocationFromAddress(first, 'ar');
  expect(place?.latitude).toBeCloseTo(24.7, 0);
  expect(place?.longitude).toBeCloseTo(46.7, 0);
});

test('an unknown place has no suggestions and no location', async () => {
  expect(await repo.getSuggestion('Xyzzy', 'en')).toEqual([]);
  expect(await repo.getLocationFromAddress('Xyzzy', 'en')).toBeUndefined();
});

let mapsServer: Server | undefined;
afterEach(async () => {
  mapsServer?.close();
  setServicesAddress((await servicesForTests()).address);
});

/** Starts a maps service that gives the same answer to every request. Returns the parameters of all requests. */
async function answerAll(status: number, answer: unknown): Promise<URLSearchParams[]> {
  const requests: URLSearchParams[] = [];
  mapsServer = createServer(({ url = '' }, response) => {
    requests.push(new URL(url, 'http://maps').searchParams);
    response.writeHead(status).end(typeof answer === 'string' ? answer : JSON.stringify(answer));
  });
  await new Promise<void>((listening) => mapsServer?.listen(0, '127.0.0.1', listening));
  setServicesAddress(`http://127.0.0.1:${(mapsServer.address() as AddressInfo).port}`);
  return requests;
}

test('the typed text is sent unchanged, and each request for suggestions has its own session', async () => {
  const predictions = [{ description: 'King Fahd Road' }, { description: ' ' }, { description: '' }];
  const questions = await answerAll(200, { predictions });
  const typed = 'شارع الملك & #12, فهد';
  expect(await repo.getSuggestion(typed, 'en')).toEqual(['King Fahd Road']);
  await repo.getSuggestion(typed, 'en');
  expect(questions.map((question) => question.get('input'))).toEqual([typed, typed]);
  const sessions = questions.map((question) => question.get('sessiontoken'));
  expect(new Set(sessions).size).toBe(2);
  expect(sessions[0]).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
});

test.each([
  [{ lat: 24.5, lng: 46.5 }, new GeoPoint(24.5, 46.5)],
  [{ lat: 95, lng: 190 }, new GeoPoint(90, -170)],
  [{ lat: -91, lng: -190 }, new GeoPoint(-90, 170)],
])('%o becomes a valid point on the map', async (location, point) => {
  await answerAll(200, { results: [{ geometry: { location } }] });
  expect(await repo.getLocationFromAddress('anywhere', 'ar')).toEqual(point);
});

test.each([
  ['refuses the request', 403, {}],
  ['returns an HTML page', 200, '<html>'],
  ['returns JSON without results', 200, {}],
  ['is unreachable', 0, {}],
])('if the maps service %s, there are no suggestions and looking up an address throws', async (_, status, answer) => {
  if (status) await answerAll(status, answer);
  else setServicesAddress('http://127.0.0.1:1');
  expect(await repo.getSuggestion('الرياض', 'ar')).toEqual([]);
  await expect(repo.getLocationFromAddress('الرياض', 'ar')).rejects.toThrow();
});
