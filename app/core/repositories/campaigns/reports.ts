// Users' reports of advertisements.

import { FirestorePath } from '../../data/FirestorePath.ts';
import { FirestoreService } from '../../data/FirestoreService.ts';
import { reservedIdOf } from '../../data/storeOnce.ts';
import { tryStoreRecord } from '../../data/storeRecord.ts';
import type { CampaignReport } from '../../models/CampaignReport.ts';

/**
 * Stores a user's first report of an advertisement. Returns 'error' if an id is missing or storing fails, but throws if
 * earlier reports cannot be loaded.
 */
export async function createCampaignReport(
  campaignId: string,
  report: CampaignReport,
): Promise<'success' | 'already_reported' | 'error'> {
  const { reporterId } = report;
  if (!reporterId || !campaignId) return 'error';
  const path = FirestorePath.campaignReports(campaignId);
  const [earlier] = await FirestoreService.instance.getCollectionListWithCondition({
    path,
    builder: (_, id) => id,
    queryBuilder: (query) => query.where('reporter_id', 'equal', reporterId),
    limit: 1,
  });
  if (earlier && earlier !== reservedIdOf(report)) return 'already_reported';

  return (await tryStoreRecord(path, report)) ? 'success' : 'error';
}
