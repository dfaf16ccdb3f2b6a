import { expect, test } from 'vitest';
import { callFunction } from '#platform/functions.ts';
import { identity } from '#platform/identity.ts';
import { newPerson, servicesForTests } from '#testing/services.ts';

test('guests’ views of an advertisement are counted, after the one of its advertiser', async () => {
  const { documents } = await servicesForTests();
  identity.signOut();
  const id = newPerson('campaign');
  await documents.write({ kind: 'replace', path: `campaigns/${id}`, data: { id } });
  const seen = () => callFunction('europe-west3', 'seenListings', { campaign_id: id });
  await Promise.all([seen(), seen(), seen()]);
  expect(await documents.read(`campaigns/${id}`)).toMatchObject({ seen_count: 4 });

  await expect(callFunction('europe-west3', 'seenListings', { campaign_id: 'none' })).rejects.toThrow('no such');
  expect(await documents.read('campaigns/none')).toBeUndefined();
});
