// Reads the accounts of service providers, and updates the account of the signed-in user.

import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { logIfFails, trySucceeds } from '../data/logFailure.ts';
import { language } from '../localization/language.ts';
import { AppProviderUser } from '../models/AppProviderUser.ts';
import type { LastSeen } from '../models/lastSeen.ts';

export class ProviderRepo {
  static readonly instance = new ProviderRepo();

  getAppProviderUser(uid: string): Promise<AppProviderUser | undefined> {
    return FirestoreService.instance.getDocumentSnapshot({
      path: FirestorePath.userPath(uid),
      builder: (map) => AppProviderUser.fromMap(map),
    });
  }

  /**
   * Writes the changed fields of the record and the current app language to the user's document. Returns whether they
   * were stored. `updated_from_vorlen` is part of the stored format: this app always writes false and does not use it.
   */
  async updateProviderData(user: AppProviderUser): Promise<boolean> {
    if (!user.uid) return false;
    const path = FirestorePath.userPath(user.uid);
    return trySucceeds(path, async () => {
      const data = { ...user.changes(), user_app_language: language.code, updated_from_vorlen: false };
      await FirestoreService.instance.update({ path, data });
      user.markStored();
    });
  }

  /** Stores whether the user is active: "now" while they have the app open, otherwise the time when they left it. */
  setUserActiveInActive(uid: string, lastSeen: LastSeen): Promise<void> {
    const { instance } = FirestoreService;
    const change = { path: FirestorePath.userPath(uid), data: { last_seen: lastSeen } };
    return logIfFails(change.path, lastSeen === 'now' ? instance.update(change) : instance.updateWhileClosing(change));
  }
}
