import { expect, test } from 'vitest';
import { StartError } from './StartError.ts';
import { readSettings } from './settings.ts';

test.each([
  ['PUBLIC_ADDRESS', 'market.example.com'],
  ['LINK_PREFIX', 'market.example.com/l'],
  ['PARTNER_LINK_PREFIX', 'ftp://market.example.com'],
  ['SEEDS', 'false'],
  ['PORT', '80a'],
])('refuses %s=%s with a message that names the setting', (name, value) => {
  const read = () => readSettings({ [name]: value });
  expect(read).toThrow(StartError);
  expect(read).toThrow(name);
});

test('normalizes valid settings', () => {
  const given = { PUBLIC_ADDRESS: 'https://market.example.com/', LINK_PREFIX: '', SEEDS: 'off' };
  expect(readSettings(given)).toMatchObject({
    publicAddress: 'https://market.example.com',
    linkPrefixes: { user: undefined },
    seeds: false,
  });
  expect(readSettings({}).seeds).toBe(true);
});
