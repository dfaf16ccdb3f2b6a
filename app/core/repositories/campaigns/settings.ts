// What the platform charges for advertisements.

import { FirestoreService } from '../../data/FirestoreService.ts';

/** In riyals, for an advertisement that is to be featured. Absent while none can be: nobody has named a price, or only 0. */
export async function getFeaturedFee(): Promise<number | undefined> {
  const fee = await FirestoreService.instance.getDocumentSnapshot({
    path: 'configurations/campaign_settings',
    builder: (map) => map?.special,
  });
  return typeof fee === 'number' && fee > 0 ? fee : undefined;
}
