import { expect, test } from 'vitest';
import { Pushes, type PushMessage } from '#platform/push.ts';
import { openApp } from '#testing/openApp.ts';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import { notify } from '../notify.ts';

test('the number of unseen notifications is correct after many simultaneous changes', async () => {
  const { documents } = await servicesForTests();
  const uid = uniqueId();
  const notification = (n: number) => `users/${uid}/user_notifications/${n}`;
  const all = Array.from({ length: 120 }, (_, n) => notification(n));
  const count = async () => {
    await documents.settled();
    return (await documents.read(`users/${uid}`))?.user_notifications_count;
  };
  await documents.write({ kind: 'replace', path: `users/${uid}`, data: { uid } });
  await Promise.all(all.map((path) => documents.write({ kind: 'replace', path, data: { title: 'Hi', seen: false } })));
  expect(await count()).toBe(120);
  await documents.write({ kind: 'update', path: notification(0), data: { seen: true } });
  expect(await count()).toBe(119);
  await documents.write(...all.map((path) => ({ kind: 'delete' as const, path })));
  expect(await count()).toBe(0);
});

test('a notification is only sent once, in the language of the user, with the screen to open', async () => {
  const services = await servicesForTests();
  const uid = uniqueId();
  const phone = uniqueId('phone');
  const data = { uid, user_app_language: 'en', user_pn_token: [phone] };
  await services.documents.write({ kind: 'replace', path: `users/${uid}`, data });
  const heard: PushMessage[] = [];
  const { connection } = await openApp(uid);
  const stop = new Pushes(connection, phone).listen((messages) => heard.push(...messages));

  const action = '/order_details_screen?id=abc';
  const started = { title: { ar: 'بدأ العمل', en: 'Work has started' }, action, id: 'orderabcstarted' };
  await notify(services, uid, started);
  await notify(services, uid, started);
  await notify(services, uid, { title: 'The end' });
  await expect
    .poll(() => heard)
    .toEqual([
      { notification: { title: 'Work has started', body: '' }, data: { route: action } },
      { notification: { title: 'The end', body: '' }, data: {} },
    ]);
  stop();
  connection.close();
});
