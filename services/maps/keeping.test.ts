import { gunzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { keeping } from './keeping.ts';

test('what many ask for is made once, and stays as long as there is room', async () => {
  // Room for three: each takes some 220 bytes.
  const keep = keeping(700);
  const made: string[] = [];
  const ask = async (name: string) => {
    const packed = await keep(name, () => {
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

test('what cannot be made fails for those who ask, and is tried again for the next', async () => {
  const keep = keeping(1000);
  const fail = () => {
    throw new RangeError('No such place');
  };
  await expect(keep('a', fail)).rejects.toThrow('No such place');
  expect(gunzipSync(await keep('a', () => 'there')).toString()).toBe('there');
});
