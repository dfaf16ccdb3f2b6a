// What the platform charges for advertisements.

import type { Stored } from '#wire/values.ts';
import { FirestoreService } from '../../services/FirestoreService.ts';

const readSetting = (key: string): Promise<Stored | undefined> =>
  FirestoreService.instance.getDocumentSnapshot({
    path: 'configurations/campaign_settings',
    builder: (map) => map?.[key],
  });

/** The share of the price that a deal costs. */
export async function getCommissionRate(): Promise<number> {
  const rate = await readSetting('commission');
  if (typeof rate !== 'number') throw new TypeError('There is no rate of commission.');
  return rate;
}

/** In riyals, for an advertisement that is to be featured. Nothing is charged, and nothing featured, while it is 0. */
export async function getFeaturedFee(): Promise<number> {
  const fee = await readSetting('special');
  return typeof fee === 'number' ? fee : 0;
}
