import { expect, test } from 'vitest';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import { submitConsoleDecision } from '#testing/submitConsoleDecision.ts';
import { Timestamp } from '#wire/values.ts';

test('a user can be blocked and unblocked once each, and is notified in their own language', async () => {
  const { documents, address } = await servicesForTests();
  const uid = uniqueId();
  const path = `users/${uid}`;
  const data = { uid, full_name: `A ${uid}`, is_blocked: false, user_app_language: 'en' };
  await documents.write({ kind: 'replace', path, data });

  expect(await submitConsoleDecision('people', path, 'block')).toBe(true);
  expect(await documents.read(path)).toMatchObject({ is_blocked: true });
  expect(await (await fetch(`${address}/console/people?view=2`)).text()).toContain(uid);
  expect(await submitConsoleDecision('people', path, 'block')).toBe(false);
  expect(await submitConsoleDecision('people', path, 'unblock')).toBe(true);
  expect(await documents.read(path)).toMatchObject({ is_blocked: false });

  const notices = await documents.query({ collection: `${path}/user_notifications`, order: [{ key: 'timestamp' }] });
  expect(notices.map(({ data }) => data.title)).toEqual([
    'Your account has been suspended',
    'Your account has been reactivated',
  ]);
});

test('stored values are shown by their names', async () => {
  const { documents, address } = await servicesForTests();
  const id = uniqueId('service');
  const service = { code: id, name_ar: `تقييم ${id}`, name_en: `Valuation ${id}`, priority: 1 };
  await documents.write({ kind: 'replace', path: `services/${id}`, data: service });
  const order = { order_number: 'RO00123', service_code: id, order_status: 'finished', date_time: Timestamp.now() };
  await documents.write({ kind: 'replace', path: `orders/${id}`, data: order });
  const read = async (language: string) =>
    (await fetch(`${address}/console/orders?view=4`, { headers: { 'accept-language': language } })).text();
  const page = await read('en');
  for (const shown of [service.name_en, 'Work finished', '#123']) expect(page).toContain(shown);
  expect(await read('ar')).toContain(service.name_ar);
  for (const path of [`services/${id}`, `orders/${id}`]) await documents.write({ kind: 'delete', path });
});

test('a section can only decide about its own documents', async () => {
  const { documents } = await servicesForTests();
  const path = `campaigns/${uniqueId('campaign')}`;
  await documents.write({ kind: 'replace', path, data: { price: 1 } });
  expect(await submitConsoleDecision('people', path, 'block')).toBe(false);
  expect(await documents.read(path)).not.toHaveProperty('is_blocked');
});
