import { beforeAll, expect, test } from 'vitest';
import { callFunction } from '#platform/functions.ts';
import { signInAs, uniqueId } from '#testing/services.ts';

beforeAll(() => signInAs(uniqueId()));

test.each([
  ['generate_listing_number', 'list_number', /^RL00\d+$/],
  ['generate_order_number', 'order_number', /^RO00\d+$/],
  ['generate_sponsored_ad_number', 'sponored_number', /^RS00\d+$/],
  ['generate_ticket_number', 'ticket_number', /^\d+$/],
])('%s gives out each number only once, even for simultaneous calls', async (name, key, form) => {
  const answers = await Promise.all(Array.from({ length: 10 }, () => callFunction('europe-west3', name)));
  const numbers = answers.map((answer) => Object(answer)[key]);
  for (const number of numbers) expect(number).toMatch(form);
  expect(new Set(numbers).size).toBe(10);
});
