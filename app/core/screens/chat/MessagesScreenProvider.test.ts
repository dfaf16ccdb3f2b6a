import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { newPerson, servicesForTests, signInAs } from '#testing/services.ts';
import { Timestamp } from '#wire/values.ts';
import { ConversationsRepo } from '../../repositories/ConversationsRepo.ts';
import { MessagesScreenProvider } from './MessagesScreenProvider.ts';

const chats = ConversationsRepo.instance;
const { documents } = await servicesForTests();

let omar: string;
let sara: string;
let path: string;
let chat: MessagesScreenProvider;

const write = (id: string, senderId: string, secondsAgo: number) =>
  documents.write({
    kind: 'replace',
    path: `${path}/messages/${id}`,
    data: {
      senderId,
      messageType: 'USER_TEXT',
      messageContent: id,
      seen: false,
      time: Timestamp.fromMillis(Date.now() - secondsAgo * 1000),
    },
  });

beforeEach(async () => {
  [omar, sara] = [newPerson('omar'), newPerson('sara')];
  path = `conversations/${omar}-${sara}-null`;
  await documents.write(
    { kind: 'replace', path: `users/${sara}`, data: { uid: sara, full_name: 'Sara' } },
    { kind: 'replace', path, data: { members_ids: [sara, omar], members: [{ uid: sara }, { uid: omar }] } },
  );
  await signInAs(omar, { uid: omar, full_name: 'Omar' });
  chat = new MessagesScreenProvider(`${omar}-${sara}-null`);
});
afterEach(() => chat.dispose());

const isSeen = async (id: string) => (await documents.read(`${path}/messages/${id}`))?.seen;

test('what the other wrote is seen only while the chat lies on top, also where an address has opened it', async () => {
  await write('before', sara, 60);
  await write('own', omar, 50);
  const getConversation = chats.getConversation.bind(chats);
  vi.spyOn(chats, 'getConversation').mockImplementationOnce(async (id) => {
    await vi.waitFor(() => expect(chat.shown).toHaveLength(2));
    return getConversation(id);
  });
  chat.start();
  await vi.waitFor(async () => expect(await isSeen('before')).toBe(true));
  expect(await isSeen('own')).toBe(false);

  chat.setOnTop(false);
  await write('covered', sara, 0);
  await vi.waitFor(() => expect(chat.shown.map(({ message }) => message.id)).toEqual(['before', 'own', 'covered']));
  expect(await isSeen('covered')).toBe(false);
  chat.setOnTop(true);
  await vi.waitFor(async () => expect(await isSeen('covered')).toBe(true));
});
