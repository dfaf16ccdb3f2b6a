import { expect, test } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { openApp } from '#testing/openApp.ts';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import type { AccessRequest } from './access.ts';
import { isReadableAdvertisement } from './advertisement.ts';

const { documents } = await servicesForTests();
const uid = uniqueId('advertiser');
const app = (await openApp(uid)).documents;

const waiting = { status: 'pending', is_active: false };
const approved = { status: '', is_active: true };
const deed = {
  verified_building_instrument_number: '31',
  verified_building_instrument_image_url: '/services/files/deed',
  verified_building_identity_type: 'governmental',
  verified_building_identity_number: '10',
  verified_building_is_confirmed: false,
};

/**
 * Returns the advertisement as another app would write it back: complete, except for the keys that this other app does
 * not read.
 */
async function readByAnother(path: string): Promise<StoredMap> {
  const campaign = Campaign.fromMap(await app.read(path))?.copy({
    verifiedBuildingIdentityType: undefined,
    verifiedBuildingIdentityNumber: undefined,
    verifiedBuildingInstrumentImageURL: undefined,
  });
  return { ...campaign?.toMap() };
}

async function advertise(data: StoredMap) {
  const id = uniqueId('campaign');
  const path = `campaigns/${id}`;
  const more = { campaign_type: 'normal', campaign_status: 'published', is_new: true, need_update: false };
  await documents.write({
    kind: 'replace',
    path,
    data: { id, advertiser_uid: uid, area: 120, price: 100, ...more, ...data },
  });
  const read = await readByAnother(path);
  // Wait for the trigger that adds the QR code.
  await documents.settled();
  return { path, read };
}

test.each<[what: string, before: StoredMap, since: StoredMap]>([
  ['approved', waiting, approved],
  ['approved, and has expired,', waiting, { status: '', is_active: false, need_update: true }],
  ['renewed', { status: '', is_active: false, need_update: true }, { is_active: true, need_update: false }],
  ['featured', approved, { campaign_type: 'special', isQeshOffer: true }],
  ['paid for', { ...approved, is_paid: false }, { is_paid: true, is_pending: true }],
  ['confirmed by its title deed', { ...approved, ...deed }, { verified_building_is_confirmed: true }],
  ['refused confirmation of its title deed', { ...approved, ...deed }, { verified_building_instrument_number: null }],
])('an advertisement that was %s stays so when an app writes back an older copy', async (_, before, since) => {
  const { path, read } = await advertise(before);
  await documents.write({ kind: 'update', path, data: since });
  const stored = await documents.read(path);
  const write = (data: StoredMap) => app.write({ kind: 'update', path, data: { ...read, ...data } });
  await write({ price: 90 });
  expect(await documents.read(path)).toMatchObject({ ...stored, price: 90 });
  const deleted = { campaign_status: 'suspended', is_active: false };
  await write(deleted);
  expect(await documents.read(path)).toMatchObject({ ...stored, ...deleted });
});

test('an advertisement that was blocked after an app read it cannot be edited', async () => {
  const { path, read } = await advertise(approved);
  await documents.write({ kind: 'update', path, data: { campaign_status: 'blocked', is_active: false } });
  await expect(app.write({ kind: 'update', path, data: read })).rejects.toMatchObject({ code: 'refused' });
});

test('the confirmation of a title deed ends when the deed is changed', async () => {
  const { path } = await advertise({ ...approved, ...deed, verified_building_is_confirmed: true });
  const write = (data: StoredMap) => app.write({ kind: 'update', path, data });
  await write({ verified_building_is_confirmed: false });
  expect(await documents.read(path)).toMatchObject({ verified_building_is_confirmed: true });
  await write({ verified_building_instrument_number: '32' });
  expect(await documents.read(path)).toMatchObject({
    ...deed,
    verified_building_instrument_number: '32',
    verified_building_is_confirmed: false,
  });
});

test('advertisers cannot store a value that apps cannot parse', async () => {
  for (const { key } of Object.values(Campaign.fields))
    for (const value of ['text', 1.5, true, {}, ['text'], [1.5]]) {
      const after = { area: 120, [key]: value };
      const isAllowed = await isReadableAdvertisement({ after } as unknown as AccessRequest);
      if (isAllowed) expect(() => Campaign.fromMap(after), `type of "${key}" in the rules`).not.toThrow();
    }
});
