import { expect, test } from 'vitest';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import { submitConsoleDecision } from '#testing/submitConsoleDecision.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';

const services = await servicesForTests();

async function publish(data: StoredMap) {
  const id = uniqueId('campaign');
  const path = `campaigns/${id}`;
  const advertiser = uniqueId('advertiser');
  // Gives the advertisement the newest dates, so that it is on the first page whatever other tests publish.
  const now = Timestamp.now();
  const dates = { date_time: now, last_edit_date_time: now };
  await services.documents.write({
    kind: 'replace',
    path,
    data: { id, advertiser_uid: advertiser, ...dates, ...data },
  });
  return { id, path, advertiser };
}

async function findEntry(id: string, section: string): Promise<string> {
  const page = await fetch(`${services.address}/console/${section}`, { headers: { 'accept-language': 'en' } });
  const entries = (await page.text()).split('<a class="document"');
  return entries.find((entry) => entry.includes(id)) ?? '';
}

test.each<[section: string, choice: string, before: StoredMap, after: StoredMap]>([
  ['campaigns', 'approve', { status: 'pending', is_active: false }, { status: '', is_active: true }],
  ['campaigns', 'expire', { status: 'pending', is_active: true }, { status: '', is_active: false, need_update: true }],
  ['campaigns', 'block', { is_active: true }, { is_active: false, campaign_status: 'blocked' }],
  ['campaigns', 'block', { status: 'pending' }, { status: '', campaign_status: 'blocked' }],
  [
    'title-deeds',
    'confirm',
    { verified_building_instrument_number: '31', verified_building_is_confirmed: null },
    { verified_building_instrument_number: '31', verified_building_is_confirmed: true },
  ],
  [
    'title-deeds',
    'refuse',
    { verified_building_instrument_number: '31', verified_building_is_confirmed: false },
    { verified_building_instrument_number: null, verified_building_is_confirmed: false },
  ],
])('%s: the button "%s" works once and notifies the advertiser', async (section, choice, before, after) => {
  const { id, path, advertiser } = await publish(before);
  expect([
    await submitConsoleDecision(section, path, choice),
    await submitConsoleDecision(section, path, choice),
  ]).toEqual([true, false]);
  expect(await services.documents.read(path)).toMatchObject(after);
  const notices = await services.documents.query({ collection: `users/${advertiser}/user_notifications` });
  expect(notices.map(({ data }) => data.action)).toEqual([`/campaign_details_screen?id=${id}`]);
});

test('lists only what waits for a decision, with its reports and title deed', async () => {
  const waiting = await publish({ status: 'pending', is_active: false });
  const reported = await publish({ is_active: true });
  const deed = { verified_building_instrument_image_url: '/services/files/deed', is_active: true };
  const claimed = await publish({ ...deed, verified_building_instrument_number: '31' });
  const confirmed = await publish({ verified_building_instrument_number: '32', verified_building_is_confirmed: true });
  const report = { reason_en: 'Another reason', another_reason: 'Sold long ago', date_time: Timestamp.now() };
  await services.documents.add(`${reported.path}/reports`, report);

  expect(await findEntry(waiting.id, 'campaigns')).toContain('Approve');
  expect(await findEntry(reported.id, 'campaigns')).toBe('');
  expect(await findEntry(reported.id, 'campaigns?view=1')).toContain('Another reason: Sold long ago');
  expect(await findEntry(claimed.id, 'title-deeds')).toContain('src="/services/files/deed"');
  expect(await findEntry(confirmed.id, 'title-deeds')).toBe('');
});
