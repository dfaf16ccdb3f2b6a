import type { Trigger } from '../Services.ts';
import { refresher } from './refresh.ts';

const countUnseen = refresher(async (query, person) => {
  const unseen = await query({
    collection: `${person}/user_notifications`,
    where: [{ key: 'seen', is: 'equal', value: false }],
  });
  return { user_notifications_count: unseen.length };
});

/** The unseen ones are counted on the person, and a new one is pushed to their devices. */
export const notifications: Trigger = {
  name: 'notifications',
  path: 'users/{uid}/user_notifications/{notification}',
  async run(services, { at: { uid = '' }, before, after }) {
    await countUnseen(services, `users/${uid}`);
    if (before || after?.seen !== false) return;
    const { title, body, action } = after;
    await services.push.send(uid, {
      notification: { title: `${title ?? ''}`, body: `${body ?? ''}` },
      data: typeof action === 'string' ? { route: action } : {},
    });
  },
};
