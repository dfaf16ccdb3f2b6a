import { gunzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { createGzipCache } from './gzipCache.ts';

test('generates each entry once and keeps it until the cache is full', async () => {
  // Enough for three entries of about 220 bytes.
  const readCached = createGzipCache(700);
  const made: string[] = [];
  const ask = async (name: string) => {
    const packed = await readCached(name, () => {
      made.push(name);
      return name;
    });
    expect(gunzipSync(packed).toString()).toBe(name);
  };
  await Promise.all(['a', 'a', 'b', 'a', 'c'].map(ask));
  await ask('a');
  expect(made).toEqual(['a', 'b', 'c']);
  await ask('d');
  await ask('a');
  await ask('b');
  expect(made).toEqual(['a', 'b', 'c', 'd', 'b']);
});

test('passes on an error, but tries again on the next request', async () => {
  const readCached = createGzipCache(1000);
  const fail = () => {
    throw new RangeError('No such place');
  };
  await expect(readCached('a', fail)).rejects.toThrow('No such place');
  expect(gunzipSync(await readCached('a', () => 'there')).toString()).toBe('there');
});
