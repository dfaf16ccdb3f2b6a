import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { isoDate, timeOfDay } from '../../localization/dates.ts';
import { tr } from '../../localization/tr.ts';
import type { AppNotification } from '../../models/AppNotification.ts';
import { openAddress } from '../../navigation/deepLinks.ts';
import { NotificationsRepo } from '../../repositories/NotificationsRepo.ts';
import { CardButton } from '../frames/CardButton.tsx';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { isolatePhoneNumbers } from '../isolatePhoneNumbers.tsx';
import { Avatar } from '../pictures/Avatar.tsx';
import { VisuallyHidden } from '../VisuallyHidden.tsx';
import styles from './NotificationItem.module.css';

/** A notification in the user's list. If it has an action, a tap marks it as seen and opens the related page. */
export const NotificationItem = observer(function NotificationItem({
  notification,
}: {
  notification: AppNotification;
}) {
  const { id = '', title, body, image, timestamp, seen, action } = notification;

  function open(route: string) {
    void NotificationsRepo.instance.updateSeenNotification({ notificationDocId: id });
    openAddress(route);
  }

  const heading = (
    <>
      {title} {!seen && <VisuallyHidden>{`(${tr('new')})`}</VisuallyHidden>}
    </>
  );
  return (
    <RoundedContainer className={clsx(styles.notification, !seen && styles.unseen)}>
      <Avatar url={image} size={40} placeholder="logo" className={styles.picture} />
      <div>
        <div className={styles.head}>
          {action ? (
            <CardButton className={styles.title} dir="auto" onClick={() => open(action)}>
              {heading}
            </CardButton>
          ) : (
            <p className={styles.title} dir="auto">
              {heading}
            </p>
          )}
          <time className={styles.date}>{dateText(timestamp)}</time>
        </div>
        <p className={styles.body} dir="auto">
          {isolatePhoneNumbers(body)}
        </p>
      </div>
    </RoundedContainer>
  );
});

/** Some senders store the time as text, with "0" for no time. */
function dateText(timestamp: AppNotification['timestamp']): ReactNode {
  if (typeof timestamp === 'string' || !timestamp) return timestamp === '0' ? '' : (timestamp ?? '');
  const date = timestamp.toDate();
  return (
    <>
      <bdi>{isoDate(date)}</bdi>
      <bdi>{timeOfDay(date)}</bdi>
    </>
  );
}
