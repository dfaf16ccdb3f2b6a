import { expect, test } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { tabOfCampaign } from './tabOfCampaign.ts';

const active = { is_active: true };
const pending = { status: 'pending' };
const outdated = { need_update: true };
const state = (campaign_status: string) => ({ campaign_status });

test.each([
  ['on the market', active, 'current'],
  ['active and blocked', { ...active, ...state('blocked') }, 'current'],
  ['active, and to be renewed', { ...active, ...outdated }, 'current'],
  ['under review', pending, 'current'],
  ['under review, and to be renewed', { ...pending, ...outdated }, 'current'],
  ['blocked', state('blocked'), undefined],
  ['blocked under review', { ...pending, ...state('blocked') }, 'current'],
  ['deleted under review', { ...pending, ...state('suspended') }, 'closed'],
  ['to be renewed', { ...outdated, ...state('published') }, 'not updated'],
  ['deleted when it was to be renewed', { ...outdated, ...state('suspended') }, 'not updated'],
  ['sold', state('completed'), 'closed'],
  ['an old one that says nothing', {}, 'closed'],
])('finds the tab of an advertisement: %s', (_case, map, tab) => {
  expect(tabOfCampaign(Campaign.fromMap({ area: 200, ...map }))).toBe(tab);
});
