import { afterEach, expect, test } from 'vitest';
import { Connection } from '#platform/connection.ts';
import { Identity } from '#platform/identity.ts';
import { Preferences } from '#platform/preferences.ts';
import { Pushes, type PushMessage } from '#platform/push.ts';
import { servicesForTests, uniqueId } from '#testing/services.ts';

const connections: Connection[] = [];
afterEach(() => {
  for (const connection of connections.splice(0)) connection.close();
});

/** Opens the app in a tab on this device, with the user signed in. */
async function openTab(uid: string, device: string) {
  const services = await servicesForTests();
  const identity = new Identity(new Preferences());
  await identity.signIn(await services.identity.createCustomToken(uid));
  const connection = new Connection(identity);
  connections.push(connection);
  const received: PushMessage[][] = [];
  new Pushes(connection, device).listen((messages) => received.push(messages));
  return { received };
}

const message = (title: string): PushMessage => ({ notification: { title, body: '' }, data: { route: '/HomeScreen' } });

async function userWithDevices(...devices: string[]) {
  const { documents } = await servicesForTests();
  const uid = uniqueId('reader');
  await documents.write({ kind: 'replace', path: `users/${uid}`, data: { uid, user_pn_token: devices } });
  return uid;
}

test('an open page gets a message immediately, on each device of the user', async () => {
  const { push } = await servicesForTests();
  const uid = await userWithDevices('phone1', 'tablet1');
  const [phone, tablet] = [await openTab(uid, 'phone1'), await openTab(uid, 'tablet1')];
  await push.send(uid, message('Hello'));
  await expect.poll(() => [phone.received, tablet.received]).toEqual([[[message('Hello')]], [[message('Hello')]]]);
});

test('both apps get the messages, and a device that has both apps gets each message only once', async () => {
  const { push, documents } = await servicesForTests();
  const uid = await userWithDevices('phone5');
  await documents.write({ kind: 'merge', path: `users/${uid}`, data: { provider_pn_token: ['phone5', 'tablet5'] } });
  const [phone, tablet] = [await openTab(uid, 'phone5'), await openTab(uid, 'tablet5')];
  await push.send(uid, message('1'));
  await push.send(uid, message('2'));
  const all = [message('1'), message('2')];
  await expect.poll(() => [phone.received.flat(), tablet.received.flat()]).toEqual([all, all]);
});

test('if two tabs are open on a device, only one of them gets a message', async () => {
  const { push } = await servicesForTests();
  const uid = await userWithDevices('phone2');
  const tabs = [await openTab(uid, 'phone2'), await openTab(uid, 'phone2')];
  const all = () => tabs.flatMap(({ received }) => received.flat()).map(({ notification }) => notification.title);
  for (const title of ['1', '2', '3']) {
    await push.send(uid, message(title));
    await expect.poll(() => all()).toContain(title);
  }
  expect(all().sort()).toEqual(['1', '2', '3']);
});

test('messages that were sent while no page was open arrive together when one is opened, and only once', async () => {
  const { push } = await servicesForTests();
  const uid = await userWithDevices('phone3');
  await push.send(uid, message('first'));
  await push.send(uid, message('second'));
  const opened = await openTab(uid, 'phone3');
  await expect.poll(() => opened.received).toEqual([[message('first'), message('second')]]);

  const again = await openTab(uid, 'phone3');
  await push.send(uid, message('third'));
  await expect.poll(() => [...opened.received.slice(1), ...again.received]).toEqual([[message('third')]]);
});

test('a message is not delivered to the next user of the same phone', async () => {
  const { push, documents } = await servicesForTests();
  const [first, next] = [await userWithDevices('phone4'), await userWithDevices('phone4')];
  await push.send(first, message('for the first'));
  const { received } = await openTab(next, 'phone4');
  await push.send(next, message('for the next'));
  await expect.poll(() => received).toEqual([[message('for the next')]]);

  await documents.write({ kind: 'merge', path: `users/${next}`, data: { user_pn_token: [] } });
  await push.send(next, message('after signing out'));
  await documents.write({ kind: 'merge', path: `users/${next}`, data: { user_pn_token: ['phone4'] } });
  await push.send(next, message('back again'));
  await expect.poll(() => received.flat().at(-1)).toEqual(message('back again'));
  expect(received).toHaveLength(2);
});
