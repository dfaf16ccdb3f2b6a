import { expect, test } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { Timestamp } from '#wire/values.ts';
import { NotificationsRepo } from './NotificationsRepo.ts';

const repo = NotificationsRepo.instance;
const { documents } = await servicesForTests();

test('notifications are limited to the newest 200 and can be marked as seen and deleted', async () => {
  const uid = uniqueId();
  await signInAs(uid, { uid });
  const write = (n: number) => ({
    kind: 'replace' as const,
    path: `users/${uid}/user_notifications/n${n}`,
    data: { title: `${n}`, seen: false, timestamp: new Timestamp(1_700_000_000 + n) },
  });
  await documents.write(...Array.from({ length: 250 }, (_, n) => write(n)));
  const listed = await repo.getUserNotificationList(uid);
  expect([listed.length, listed[0]?.title, listed.at(-1)?.title]).toEqual([200, '249', '50']);

  await repo.updateSeenNotification({ notificationDocId: 'n249' });
  expect((await repo.getUserNotificationList(uid, { limit: 2 })).map(({ seen }) => seen)).toEqual([true, false]);

  const older = { title: 'older', timestamp: Timestamp.now() };
  await documents.write({ kind: 'replace', path: `users/${uid}/user_notifications/older`, data: older });
  await repo.markAllSeen(uid, await repo.getUserNotificationList(uid));
  const seen = await documents.count({
    collection: `users/${uid}/user_notifications`,
    where: [{ key: 'seen', is: 'equal', value: true }],
  });
  expect(seen).toBe(251);

  await repo.deleteUserNotificationsList(uid);
  expect(await documents.count({ collection: `users/${uid}/user_notifications` })).toBe(0);
});
