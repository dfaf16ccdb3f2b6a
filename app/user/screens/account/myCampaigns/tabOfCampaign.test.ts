import { expect, test } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { tabOfCampaign } from './tabOfCampaign.ts';

const active = { is_active: true };
const pending = { status: 'pending' };
const outdated = { need_update: true };
const state = (campaign_status: string) => ({ campaign_status });

test.each([
  ['active', active, 'current'],
  ['active and blocked', { ...active, ...state('blocked') }, 'current'],
  ['active, but due for renewal', { ...active, ...outdated }, 'current'],
  ['under review', pending, 'current'],
  ['under review, but due for renewal', { ...pending, ...outdated }, 'current'],
  ['blocked', state('blocked'), undefined],
  ['blocked under review', { ...pending, ...state('blocked') }, 'current'],
  ['deleted under review', { ...pending, ...state('suspended') }, 'closed'],
  ['due for renewal', { ...outdated, ...state('published') }, 'not updated'],
  ['deleted while it was due for renewal', { ...outdated, ...state('suspended') }, 'not updated'],
  ['sold', state('completed'), 'closed'],
  ['an old one without a status', {}, 'closed'],
])('finds the tab of an advertisement: %s', (_case, map, tab) => {
  expect(tabOfCampaign(Campaign.fromMap({ area: 200, ...map }))).toBe(tab);
});
