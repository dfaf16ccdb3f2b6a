import type { Trigger } from '../Services.ts';
import { refresh } from './refresh.ts';

/** The unseen ones are counted on the person, and a new one is pushed to their devices. */
export const notifications: Trigger = {
  name: 'notifications',
  path: 'users/{uid}/user_notifications/{notification}',
  async run(services, { at: { uid = '' }, before, after }) {
    const unseen = {
      collection: `users/${uid}/user_notifications`,
      where: [{ key: 'seen', is: 'equal' as const, value: false }],
    };
    await refresh(services, `users/${uid}`, async (query) => ({
      user_notifications_count: (await query(unseen)).length,
    }));
    if (before || after?.seen !== false) return;
    const { title, body, action } = after;
    const data = typeof action === 'string' ? { route: action } : undefined;
    await services.push.send(uid, {
      notification: { title: `${title ?? ''}`, body: `${body ?? ''}` },
      data: { ...data },
    });
  },
};
