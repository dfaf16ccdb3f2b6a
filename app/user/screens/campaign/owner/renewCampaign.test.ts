import { expect, test } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { visibleParts } from '../frame/visibleParts.ts';
import { renewCampaign } from './renewCampaign.ts';

const { documents } = await servicesForTests();

test('a sold advertisement can be closed again after it was renewed', async () => {
  const owner = uniqueId('owner');
  await signInAs(owner, { uid: owner });
  const id = uniqueId('villa');
  const expired = { is_active: false, need_update: true, campaign_status: 'completed' };
  const stored = { id, advertiser_uid: owner, area: 300, ...expired };
  await documents.write({ kind: 'replace', path: `campaigns/${id}`, data: stored });

  expect(await renewCampaign(Campaign.fromMap(stored))).toBe(true);
  const renewed = Campaign.fromMap((await documents.read(`campaigns/${id}`)) ?? {});
  expect(visibleParts(renewed, 'owner')).toMatchObject({ delete: true, edit: true, renew: false });
});
