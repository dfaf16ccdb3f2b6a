import type { Trigger } from '../Services.ts';
import { coalescedRefresh } from './refresh.ts';

const updateUnseenCount = coalescedRefresh(async ({ path: person, count }) => ({
  user_notifications_count: await count({
    collection: `${person}/user_notifications`,
    where: [{ key: 'seen', is: 'equal', value: false }],
  }),
}));

/**
 * Updates the number of unseen notifications in the user's document, and pushes a new notification to the user's
 * devices.
 */
export const notifications: Trigger = {
  name: 'notifications',
  path: 'users/{uid}/user_notifications/{notification}',
  async run(services, { path, params: { uid = '' }, before }) {
    await updateUnseenCount(services, `users/${uid}`);
    const notification = before ? undefined : await services.documents.read(path);
    if (notification?.seen !== false) return;
    const { title, body, action } = notification;
    await services.push.send(uid, {
      notification: { title: `${title ?? ''}`, body: `${body ?? ''}` },
      data: typeof action === 'string' ? { route: action } : {},
    });
  },
};
