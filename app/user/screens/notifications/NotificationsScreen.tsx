import { observer } from 'mobx-react-lite';
import { AuthService } from '#core/data/AuthService.ts';
import { tr } from '#core/localization/tr.ts';
import { NotificationsRepo } from '#core/repositories/NotificationsRepo.ts';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { ClearableList } from '#core/widgets/lists/ClearableList.ts';
import { ClearButton } from '#core/widgets/lists/ClearButton.tsx';
import { PagedListView } from '#core/widgets/lists/PagedListView.tsx';
import { NotificationItem } from '#core/widgets/notifications/NotificationItem.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import styles from './NotificationsScreen.module.css';

/** Notifications of the signed-in user. New ones stay marked as new until the screen is reopened. */
export const NotificationsScreen = observer(function NotificationsScreen() {
  const notifications = useStateObject(() => new ClearableList(readAndMarkSeen, deleteAll));
  return (
    <BaseScaffold
      title={tr('notifications')}
      action={
        <ClearButton
          list={notifications}
          title={tr('want_delete_notifications')}
          desc={tr('want_delete_notifications_msg')}
        />
      }
    >
      <PagedListView list={notifications.pagedList} className={styles.list} emptyText={tr('no_notification')}>
        {(notification) => <NotificationItem key={notification.id} notification={notification} />}
      </PagedListView>
    </BaseScaffold>
  );
});

async function readAndMarkSeen() {
  const uid = AuthService.instance.signedInUid();
  const notifications = await NotificationsRepo.instance.getUserNotificationList(uid);
  void NotificationsRepo.instance.markAllSeen(uid, notifications);
  return notifications;
}

async function deleteAll() {
  await NotificationsRepo.instance.deleteUserNotificationsList(AuthService.instance.signedInUid());
  await UsersRepo.instance.updateUserNotificationsCount(0);
}
