import { Timestamp } from '#wire/values.ts';
import { AppNotification } from '../../models/AppNotification.ts';
import { NotificationItem } from './NotificationItem.tsx';

const item = (values: Partial<AppNotification>) => () => (
  <NotificationItem
    notification={
      new AppNotification({
        id: 'notice1',
        title: 'وصلك عرض على طلبك: الترميم والتشطيب',
        body: 'بسعر 3,900 ريال، مع يوسف الزهراني.',
        timestamp: new Timestamp(1_700_000_000),
        action: '/nearest_offer_screen?id=order609',
        ...values,
      })
    }
  />
);

export const Unseen = item({ seen: false });
export const Seen = item({ seen: true });
export const WithoutAnAction = item({ seen: true, action: undefined, image: '/pictures/blog.jpg' });
export const WithoutADate = item({ timestamp: '0' });
export const VeryLong = item({ title: 'عنوان طويل '.repeat(20), body: 'A long text. '.repeat(30), seen: true });
