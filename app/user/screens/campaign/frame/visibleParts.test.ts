import { expect, test } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { type Viewer, visibleParts } from './visibleParts.ts';

const published = { isActive: true, campaignStatus: 'published', campaignType: 'normal' } as const;
const deed = { verifiedBuildingInstrumentNumber: '310112345678' };

test.each<[string, Viewer, Partial<Campaign>, string]>([
  ['a guest', 'guest', published, 'share call'],
  ['a visitor', 'visitor', published, 'share favourite report call'],
  ['the owner', 'owner', published, 'share complete edit delete verify feature market'],
  [
    'the owner, while the title deed is under review',
    'owner',
    { ...published, ...deed },
    'share complete edit delete isVerifying feature market',
  ],
  [
    'the owner, while a bank transfer for featuring is under review',
    'owner',
    { ...published, isPaymentPending: true },
    'share complete edit delete verify feature isFeaturing market',
  ],
  [
    'the owner of a featured advertisement with a confirmed title deed',
    'owner',
    { ...published, ...deed, verifiedBuildingIsConfirmed: true, campaignType: 'special' },
    'share complete edit delete market',
  ],
  [
    'the owner of an advertisement that is active although its status is "suspended"',
    'owner',
    { ...published, campaignStatus: 'suspended' },
    'share complete delete verify feature market',
  ],
  [
    'the owner of an advertisement that is active although its status is "completed"',
    'owner',
    { ...published, campaignStatus: 'completed' },
    'share market',
  ],
  ['the owner of an expired advertisement', 'owner', { ...published, isActive: false, needUpdate: true }, 'renew'],
  [
    'the owner of a blocked advertisement',
    'owner',
    { isActive: false, needUpdate: true, campaignStatus: 'blocked' },
    '',
  ],
  ['the owner of an inactive advertisement', 'owner', { ...published, isActive: false }, ''],
  ['a visitor of an expired advertisement', 'visitor', { isActive: false, needUpdate: true }, 'favourite report call'],
])('selects the parts of the page for %s', (_, viewer, campaign, expected) => {
  const parts = Object.entries(visibleParts(new Campaign(campaign), viewer));
  expect(parts.flatMap(([part, isThere]) => (isThere ? part : [])).join(' ')).toBe(expected);
});
