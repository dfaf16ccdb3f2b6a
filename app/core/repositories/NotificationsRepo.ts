// A user's notifications. The services create them and count the unseen ones.

import { AuthService } from '../data/AuthService.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { logIfFails } from '../data/logFailure.ts';
import { AppNotification } from '../models/AppNotification.ts';

export class NotificationsRepo {
  static readonly instance = new NotificationsRepo();

  /** Returns the latest notifications, newest first. */
  getUserNotificationList(uid: string, { limit = 200 }: { limit?: number } = {}): Promise<AppNotification[]> {
    return FirestoreService.instance.getCollectionListWithCondition({
      path: FirestorePath.userNotificationCollection(uid),
      builder: (map, id) => AppNotification.fromMap(map, id),
      queryBuilder: (query) => query.orderBy('timestamp', 'descending'),
      limit,
    });
  }

  /** Marks a notification of the signed-in user as seen. */
  async updateSeenNotification({ notificationDocId }: { notificationDocId: string }): Promise<void> {
    const uid = AuthService.instance.currentUserUid();
    if (!uid) return;
    const path = FirestorePath.userNotificationDocument(uid, notificationDocId);
    await logIfFails(path, FirestoreService.instance.set({ path, data: { seen: true } }));
  }

  /**
   * Marks all notifications as seen. Some senders leave out the `seen` key, and the query does not find notifications
   * without it. Therefore the notifications in `loaded` are also marked by their ids.
   */
  async markAllSeen(uid: string, loaded: AppNotification[]): Promise<void> {
    const path = FirestorePath.userNotificationCollection(uid);
    const { instance: service } = FirestoreService;
    const data = { seen: true };
    const markUnseen = async () => {
      const unseen = loaded.flatMap(({ id, seen }) => (id && !seen ? [id] : []));
      await service.writeTogether(unseen.map((id) => ({ kind: 'update', path: `${path}/${id}`, data })));
      await service.updateData({ path, queryBuilder: (query) => query.where('seen', 'equal', false), data });
    };
    await logIfFails(path, markUnseen());
  }

  deleteUserNotificationsList(uid: string): Promise<void> {
    return FirestoreService.instance.deleteData({ path: FirestorePath.userNotificationCollection(uid) });
  }
}
