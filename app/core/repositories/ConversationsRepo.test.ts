import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { firstValueOf } from '../data/subscribable.ts';
import { AppUser } from '../models/AppUser.ts';
import { Conversation } from '../models/Conversation.ts';
import { ConversationsRepo } from './ConversationsRepo.ts';
import { CampaignsRepo } from './campaigns/CampaignsRepo.ts';
import { MessagesRepo } from './MessagesRepo.ts';

const chats = ConversationsRepo.instance;
const messages = MessagesRepo.instance;
const { documents } = await servicesForTests();

/** Omar writes to Sara about her advertisement. */
let omar: string;
let sara: string;
let campaignId: string;

beforeEach(async () => {
  [omar, sara, campaignId] = [uniqueId('omar'), uniqueId('sara'), uniqueId('campaign')];
  await documents.write(
    { kind: 'replace', path: `users/${sara}`, data: { uid: sara, full_name: 'Sara', last_seen: 'now' } },
    { kind: 'replace', path: `campaigns/${campaignId}`, data: { area: 400, campaign_number: 'RL0012' } },
  );
  await signInAs(omar, { uid: omar, full_name: 'Omar', phone_number: '+966500000009' });
});
afterEach(() => vi.restoreAllMocks());

const createChat = () =>
  chats.createConversation({
    currentUser: new AppUser({ uid: omar, fullName: 'Omar', phoneNumber: '+966500000009' }),
    peerUser: new AppUser({ uid: sara, fullName: 'Sara' }),
    campaignId,
  });

async function afterTriggers<T>(read: () => Promise<T>): Promise<T> {
  await documents.settled();
  return read();
}
const readChat = (chat: Conversation) => afterTriggers(() => documents.read(`conversations/${chat.uid}`));
const countUnseen = async (uid: string) =>
  (await afterTriggers(() => documents.read(`users/${uid}`)))?.unseen_messages_count ?? 0;
const listChats = async (uid: string) =>
  (await firstValueOf(chats.getUserConversationsStream(uid))).items.filter((chat) => !chat.isHiddenFor(uid));

test.each<[string, Parameters<typeof chats.getConversationUid>[0], string]>([
  ['an advertisement', { member1Uid: 'b', member2Uid: 'a', campaignId: 'c1' }, 'a-b-c1'],
  ['an advertisement, with the members swapped', { member1Uid: 'a', member2Uid: 'b', campaignId: 'c1' }, 'a-b-c1'],
  ['both an order and an advertisement', { member1Uid: 'a', member2Uid: 'b', orderId: 'o', campaignId: 'c' }, 'a-b-o'],
  ['an order with an empty id', { member1Uid: 'a', member2Uid: 'b', orderId: '', campaignId: 'c' }, 'a-b-'],
  ['a ticket', { member1Uid: 'a', member2Uid: 'B', ticketId: 't' }, 'B-a-t'],
  ['no order, advertisement or ticket', { member1Uid: 'a', member2Uid: 'ab' }, 'a-ab-null'],
])('the id of a chat about %s', (_, about, id) => {
  expect(chats.getConversationUid(about)).toBe(id);
});

test('a chat is created only once, and is listed for both members after its first message', async () => {
  const exists = () => chats.checkIfConversationExists(omar, sara, { campaignId });
  expect(await exists()).toBe(false);
  const chat = await createChat();
  expect(await exists()).toBe(true);
  expect(await readChat(chat)).toMatchObject({
    campaign_number: 'RL0012',
    members_ids: [sara, omar],
    is_active: false,
  });
  expect(await listChats(omar)).toEqual([]);

  await messages.sendText('  Is it still\nthere? ', `${chat.uid}`);
  const [listed] = await afterTriggers(() => listChats(omar));
  expect(listed?.lastMessage).toMatchObject({ messageContent: 'Is it still there?', seen: false });
  expect(await afterTriggers(() => listChats(omar))).toHaveLength(1);
  const before = await readChat(chat);
  expect((await createChat()).lastMessage?.messageContent).toBe('Is it still there?');
  expect(await readChat(chat)).toEqual(before);

  await signInAs(uniqueId('stranger'));
  await expect(exists()).rejects.toMatchObject({ code: 'refused' });
});

test('both members get the same chat if they create it at the same time', async () => {
  const path = `conversations/${chats.getConversationUid({ member1Uid: omar, member2Uid: sara, campaignId })}`;
  const getCampaign = CampaignsRepo.instance.getCampaign;
  vi.spyOn(CampaignsRepo.instance, 'getCampaign').mockImplementationOnce(async (id) => {
    const data = { members_ids: [omar, sara], sender_name: 'By Sara' };
    await documents.write({ kind: 'replace', path, data });
    return getCampaign(id);
  });
  expect((await createChat()).senderName).toBe('By Sara');
});

test('unseen counts increase with each message and drop to 0 after reading, even from 250', async () => {
  const chat = await createChat();
  const messagesPath = `conversations/${chat.uid}/messages`;
  const from = (uid: string, n: number) => ({
    kind: 'replace' as const,
    path: `${messagesPath}/${uid}${n}`,
    data: { senderId: uid, messageContent: `${n}`, seen: false, time: new Timestamp(1_700_000_000 + n) },
  });
  await documents.write(from(omar, 0), ...Array.from({ length: 250 }, (_, n) => from(sara, n + 1)));
  expect([await countUnseen(omar), await countUnseen(sara)]).toEqual([250, 1]);
  expect(await readChat(chat)).toMatchObject({
    last_message: { messageContent: '250' },
    members: [
      { uid: sara, unseen_messages_count: 250 },
      { uid: omar, unseen_messages_count: 1 },
    ],
  });

  await messages.setAllMessagesToSeen(`${chat.uid}`, sara);
  expect([await countUnseen(omar), await countUnseen(sara)]).toEqual([0, 1]);
});

test('a deleted chat is hidden only for the member who deleted it, until the next message', async () => {
  const chat = await createChat();
  const id = `${chat.uid}`;
  await messages.sendText('Hello', id);
  await signInAs(sara);
  expect([await countUnseen(sara), (await listChats(sara)).length]).toEqual([1, 1]);
  await chats.deleteConversation(id);
  expect([await countUnseen(sara), await listChats(sara)]).toEqual([0, []]);

  await signInAs(omar);
  expect(await listChats(omar)).toHaveLength(1);
  await messages.sendText('Are you there?', id);
  await signInAs(sara);
  expect([await countUnseen(sara), (await listChats(sara)).length]).toEqual([2, 1]);
});

test('a block stops messages in both directions', async () => {
  const id = `${(await createChat()).uid}`;
  const blocking = { blockerId: omar, blockedId: sara };
  const block = () => firstValueOf(chats.getConversationBlock({ blockerId: sara, blockedId: omar }));
  expect(await block()).toBeUndefined();
  await chats.blockConversations(blocking);
  expect(await block()).toMatchObject({ blockerId: omar });
  await expect(messages.sendText('Hello', id)).rejects.toMatchObject({ code: 'refused' });

  await signInAs(sara);
  await expect(messages.sendText('Hello', id)).rejects.toMatchObject({ code: 'refused' });
  await expect(chats.unBlock(blocking)).rejects.toMatchObject({ code: 'refused' });

  await signInAs(omar);
  await chats.unBlock(blocking);
  await messages.sendText('Hello', id);
  expect(await countUnseen(sara)).toBe(1);
});

test('both members can block each other, and each can remove only their own block', async () => {
  const id = `${(await createChat()).uid}`;
  const block = () => firstValueOf(chats.getConversationBlock({ blockerId: omar, blockedId: sara }));
  const byOmar = { blockerId: omar, blockedId: sara };
  const bySara = { blockerId: sara, blockedId: omar };
  const steps: [string, () => Promise<void>, string[]][] = [
    [omar, () => chats.blockConversations(byOmar), [omar]],
    [sara, () => chats.blockConversations(bySara), [omar, sara]],
    [omar, () => chats.unBlock(byOmar), [sara]],
    [omar, () => chats.blockConversations(byOmar), [omar, sara]],
    [omar, () => chats.unBlock(byOmar), [sara]],
    [sara, () => chats.unBlock(bySara), []],
  ];
  for (const [uid, step, blockers] of steps) {
    await signInAs(uid);
    await step();
    const now = await block();
    expect([omar, sara].filter((uid) => now?.isBy(uid))).toEqual(blockers);
    const sent = messages.sendText('Hello', id);
    if (blockers.length) await expect(sent).rejects.toMatchObject({ code: 'refused' });
    else await sent;
  }
});

test.each<[string, StoredMap, string[]]>([
  ['deleted by one member', { hide_conversation_from_user: true, hidden_for: ['a'] }, ['a']],
  ['deleted in an older app, which does not store by whom', { hide_conversation_from_user: true }, ['a', 'b']],
  ['deleted and restored', { hide_conversation_from_user: false, hidden_for: [] }, []],
])('a chat is hidden from the right members: %s', (_, document, hiddenFor) => {
  const chat = Conversation.fromMap(document);
  expect(['a', 'b'].filter((uid) => chat.isHiddenFor(uid))).toEqual(hiddenFor);
});
