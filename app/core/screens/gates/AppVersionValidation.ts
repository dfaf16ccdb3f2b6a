// Whether this build may still be used: the services name the oldest one that may.

import { appVersion } from '#platform/app.ts';
import { reportCrash } from '#platform/crashReports.ts';
import { isIos } from '#platform/device.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';
import { getMonthName } from '../../models/months.ts';

export class AppVersionValidation {
  targetVersion = '';
  /** Absent when the services name no month. */
  updateMonthName: string | undefined;
  storeUrl: string | undefined;

  /** Without an answer of the services the values of the last start count. Those of this one may be here already. */
  async checkAppVersion(appName = 'user'): Promise<boolean> {
    await remoteConfig.fetch({ olderThanSeconds: 5, patience: 5_000 }).catch(reportCrash);
    const platform = isIos ? 'ios' : 'android';
    this.targetVersion = remoteConfig.text(`${appName}_${platform}_app_version`) ?? '';
    this.updateMonthName = getMonthName(remoteConfig.number(`${appName}_${platform}_update_month`) ?? 0);
    this.storeUrl = remoteConfig.text(`${appName}_${isIos ? 'app' : 'play'}_store_url`);
    return isNewEnough(appVersion, this.targetVersion);
  }
}

/** A version that cannot be read asks for nothing. */
export function isNewEnough(version: string, required: string): boolean {
  const least = getExtendedVersionNumber(required);
  return least === undefined || (getExtendedVersionNumber(version) ?? 0) >= least;
}

function getExtendedVersionNumber(version: string): number | undefined {
  const parts = /^\s*(\d+)\.(\d+)\.(\d+)\s*$/.exec(version);
  return parts ? Number(parts[1]) * 10_000 + Number(parts[2]) * 100 + Number(parts[3]) : undefined;
}
