// Checks whether this build is still supported. The remote config names the oldest supported version.

import { appVersion } from '#platform/app.ts';
import { reportCrash } from '#platform/crashReports.ts';
import { isIos } from '#platform/device.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';
import { getMonthName } from '../../models/months.ts';

export class AppVersionValidation {
  targetVersion = '';
  /** The month of the required update. Undefined if the remote config contains no valid month. */
  updateMonthName: string | undefined;
  storeUrl: string | undefined;

  /** Returns whether this build is still supported. Uses the cached config if the services do not answer. */
  async checkAppVersion(appName = 'user'): Promise<boolean> {
    await remoteConfig.fetch({ olderThanSeconds: 5, timeoutMs: 5_000 }).catch(reportCrash);
    const platform = isIos ? 'ios' : 'android';
    this.targetVersion = remoteConfig.text(`${appName}_${platform}_app_version`) ?? '';
    this.updateMonthName = getMonthName(remoteConfig.number(`${appName}_${platform}_update_month`) ?? 0);
    this.storeUrl = remoteConfig.text(`${appName}_${isIos ? 'app' : 'play'}_store_url`);
    return isNewEnough(appVersion, this.targetVersion);
  }
}

/** Whether `version` is at least `required`. An invalid `required` version allows every build. */
export function isNewEnough(version: string, required: string): boolean {
  const requiredNumber = getExtendedVersionNumber(required);
  return requiredNumber === undefined || (getExtendedVersionNumber(version) ?? 0) >= requiredNumber;
}

function getExtendedVersionNumber(version: string): number | undefined {
  const parts = /^\s*(\d+)\.(\d+)\.(\d+)\s*$/.exec(version);
  return parts ? Number(parts[1]) * 10_000 + Number(parts[2]) * 100 + Number(parts[3]) : undefined;
}
