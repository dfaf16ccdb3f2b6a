// What the platform charges for advertisements.

import { FirestoreService } from '../../data/FirestoreService.ts';

/** In riyals, for an advertisement that is to be featured. Nothing is charged, and nothing featured, while it is 0. */
export async function getFeaturedFee(): Promise<number> {
  const fee = await FirestoreService.instance.getDocumentSnapshot({
    path: 'configurations/campaign_settings',
    builder: (map) => map?.special,
  });
  return typeof fee === 'number' ? fee : 0;
}
