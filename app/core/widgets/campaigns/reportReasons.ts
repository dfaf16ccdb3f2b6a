import { remoteConfig } from '#platform/remoteConfig.ts';
import { Name } from '../../models/Name.ts';

/**
 * Loads the reasons for reporting an advertisement. The last one is "another reason", which the user has to describe.
 */
export async function loadReportReasons(): Promise<Name[]> {
  await remoteConfig.fetch({ olderThanSeconds: 18_000 }).catch(() => {});
  const cached = parseCachedReasons();
  if (cached) return cached;
  await remoteConfig.fetch({ olderThanSeconds: 0 });
  const reasons = parseCachedReasons();
  if (!reasons) throw new Error('The reasons for reports could not be loaded.');
  return reasons;
}

function parseCachedReasons(): Name[] | undefined {
  try {
    const { report_ar, report_en } = JSON.parse(remoteConfig.text('report_campaign_reason') ?? '');
    return report_ar.map((ar: string, index: number) => new Name({ ar, en: report_en[index] }));
  } catch {
    return undefined;
  }
}
