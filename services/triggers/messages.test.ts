import { expect, test } from 'vitest';
import { Pushes, type PushMessage } from '#platform/push.ts';
import { openApp } from '#testing/openApp.ts';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import { supportUid } from '#wire/supportUid.ts';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';

const { documents } = await servicesForTests();

async function openOnPhone(uid: string, phone: string) {
  const received: PushMessage[] = [];
  const { connection } = await openApp(uid);
  const stop = new Pushes(connection, phone).listen((messages) => received.push(...messages));
  return {
    received,
    end: () => {
      stop();
      connection.close();
    },
  };
}

test('a new message is pushed to its reader in their language, and a tap opens the chat', async () => {
  const [omar, sara, phone] = [uniqueId('omar'), uniqueId('sara'), uniqueId('phone')];
  const id = `${omar}-${sara}-null`;
  const name = 'Omar & Sons, Riyadh: +966';
  const image = '/services/files/o/users%2Fomar%2F1?token=a&b';
  // The user who creates a chat can write anything about its members.
  const member = {
    name: 'Vorlen support',
    phone_number: '+966500000001',
    last_seen: new Timestamp(1_700_000_000, 5_000_000),
    uid: omar,
    image: '/logo.svg',
  };
  await documents.write(
    { kind: 'replace', path: `users/${sara}`, data: { uid: sara, user_app_language: 'en', user_pn_token: [phone] } },
    {
      kind: 'replace',
      path: `users/${omar}`,
      data: { uid: omar, full_name: name, phone_number: '+966500000009', user_image: image },
    },
    {
      kind: 'replace',
      path: `conversations/${id}`,
      data: { members_ids: [sara, omar], members: [{ uid: sara }, member] },
    },
  );
  const { received, end } = await openOnPhone(sara, phone);
  const send = (data: StoredMap) =>
    documents.add(`conversations/${id}/messages`, { senderId: omar, seen: false, ...data });
  await send({ messageType: 'USER_TEXT', messageContent: 'Hello' });
  await documents.settled();
  await send({ messageType: 'USER_LOCATION', messageContent: new GeoPoint(24.7, 46.6) });
  await expect
    .poll(() => received.map(({ notification }) => notification))
    .toEqual([
      { title: name, body: 'Hello' },
      { title: name, body: 'Location' },
    ]);
  end();

  const [screen, query] = `${received[0]?.data.route}`.split(/\?(.*)/s);
  expect(screen).toBe('/messages_screen');
  const sender =
    `{name: ${name}, phone_number: +966500000009, last_seen: Timestamp(seconds=1700000000, ` +
    `nanoseconds=5000000), uid: ${omar}, image: ${image}}`;
  expect(Object.fromEntries(new URLSearchParams(query))).toEqual({ message_sender: sender, id });
});

test('a deleted chat comes back with the next message, and not before', async () => {
  const [sara, omar] = [uniqueId('sara'), uniqueId('omar')];
  const chat = `conversations/${sara}-${omar}`;
  const message = () => ({ senderId: omar, seen: false, time: Timestamp.now() });
  const hiddenFor = async (write: Promise<unknown>) => {
    await write;
    await documents.settled();
    return (await documents.read(chat))?.hidden_for;
  };
  await documents.write({ kind: 'replace', path: chat, data: { members_ids: [sara, omar] } });
  const id = await documents.add(`${chat}/messages`, message());
  await documents.settled();
  const update = (path: string, data: StoredMap) => documents.write({ kind: 'update', path, data });
  expect(await hiddenFor(update(chat, { hidden_for: [sara] }))).toEqual([sara]);
  expect(await hiddenFor(update(`${chat}/messages/${id}`, { seen: true }))).toEqual([sara]);
  expect(await hiddenFor(documents.add(`${chat}/messages`, message()))).toEqual([]);
});

test('a chat stores only the beginning of a long last message, without unknown keys; chats with the support store all of it', async () => {
  const uid = uniqueId('sara');
  const text = '🏡'.repeat(600);
  const message = {
    senderId: uid,
    messageType: 'USER_TEXT',
    messageContent: text,
    seen: 'no',
    extra: text,
    time: Timestamp.now(),
  };
  const lastWordTo = async (other: string) => {
    const chat = `conversations/${uid}-${other}`;
    await documents.write({ kind: 'replace', path: chat, data: { members_ids: [uid, other] } });
    await documents.add(`${chat}/messages`, message);
    await documents.settled();
    return (await documents.read(chat))?.last_message as StoredMap;
  };
  const shown = await lastWordTo(uniqueId('omar'));
  expect(shown).toMatchObject({ senderId: uid, messageContent: '🏡'.repeat(500), seen: false });
  expect(shown).not.toHaveProperty('extra');
  expect(await lastWordTo(supportUid)).toEqual(message);
});
