import { expect, test } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import { CrashReports } from '#platform/crashReports.ts';
import { servicesForTests } from '#testing/services.ts';
import { listCrashes } from './crashes.ts';

test('stores an error once per visit and removes personal data', async () => {
  const { sql } = await servicesForTests();
  const error = new Error('Nobody at sara@example.com or +966 50 123 4567 answers /services/x?token=secret now');
  error.stack = 'Error\n    at load (https://vorlen.example/assets/index-4f.js?v=secret:1:2345)';
  const visit = new CrashReports();
  visit.report(error);
  visit.report(error);
  visit.report(new Error('the last one'));
  const messages = async () => (await listCrashes(sql)).map(({ message }) => message);
  await expect.poll(messages).toContain('the last one');
  const crashes = await listCrashes(sql);
  expect(crashes.filter(({ message }) => message.startsWith('Nobody'))).toMatchObject([
    {
      message: 'Nobody at … or … answers /services/x now',
      stack: 'Error\n    at load (https://vorlen.example/assets/index-4f.js:1:2345)',
      times: 1,
    },
  ]);
});

test.each([
  ['a number instead of a report', '5', 400],
  ['a report without a stack', '{"message":"x","build":"","page":""}', 400],
  ['a report that is too long', JSON.stringify({ message: 'x'.repeat(50_000) }), 413],
])('refuses an invalid request: %s', async (_, body, status) => {
  await servicesForTests();
  expect((await fetch(serviceAddress('/services/crashes'), { method: 'POST', body })).status).toBe(status);
});
