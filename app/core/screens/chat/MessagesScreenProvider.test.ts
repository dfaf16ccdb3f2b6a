import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { network } from '#platform/network.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { GeoPoint, Timestamp } from '#wire/values.ts';
import { stack } from '../../navigation/navigation.ts';
import { ConversationsRepo } from '../../repositories/ConversationsRepo.ts';
import { MessagesRepo } from '../../repositories/MessagesRepo.ts';
import { UsersRepo } from '../../repositories/UsersRepo.ts';
import { MessagesScreenProvider, type ShownMessage } from './MessagesScreenProvider.ts';

const conversations = ConversationsRepo.instance;
const { documents } = await servicesForTests();

let omar: string;
let sara: string;
let path: string;
let chat: MessagesScreenProvider;

const storeMessage = (id: string, senderId: string, secondsAgo: number) =>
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
  [omar, sara] = [uniqueId('omar'), uniqueId('sara')];
  path = `conversations/${omar}-${sara}-null`;
  await documents.write(
    { kind: 'replace', path: `users/${sara}`, data: { uid: sara, full_name: 'Sara' } },
    { kind: 'replace', path, data: { members_ids: [sara, omar], members: [{ uid: sara }, { uid: omar }] } },
  );
  await signInAs(omar, { uid: omar, full_name: 'Omar' });
  chat = new MessagesScreenProvider(`${omar}-${sara}-null`);
});
afterEach(() => {
  chat.dispose();
  vi.restoreAllMocks();
});

const isSeen = async (id: string) => (await documents.read(`${path}/messages/${id}`))?.seen;

test('messages are marked as seen only while the chat is the top screen, also if it was opened by its address', async () => {
  await storeMessage('before', sara, 60);
  await storeMessage('own', omar, 50);
  const getConversation = conversations.getConversation.bind(conversations);
  vi.spyOn(conversations, 'getConversation').mockImplementationOnce(async (id) => {
    await vi.waitFor(() => expect(chat.visibleMessages).toHaveLength(2));
    return getConversation(id);
  });
  chat.start();
  await vi.waitFor(async () => expect(await isSeen('before')).toBe(true));
  expect(await isSeen('own')).toBe(false);

  chat.setOnTop(false);
  await storeMessage('covered', sara, 0);
  await vi.waitFor(() =>
    expect(chat.visibleMessages.map(({ message }) => message.id)).toEqual(['before', 'own', 'covered']),
  );
  expect(await isSeen('covered')).toBe(false);
  chat.setOnTop(true);
  await vi.waitFor(async () => expect(await isSeen('covered')).toBe(true));
});

test.each([
  [
    'to the offer of the other member',
    'draft',
    true,
    () => omar,
    () => ({ page: '/nearest_offer_screen', provider: sara }),
  ],
  ['to the order if it has no offers', 'draft', false, () => omar, () => ({ page: '/order_details_screen' })],
  ['to the order once the work has started', 'started', true, () => omar, () => ({ page: '/order_details_screen' })],
  ['nowhere for the provider of the order', 'started', true, () => sara, () => undefined],
])('the link in a chat about an order leads %s', async (_, order_status, is_offered, customer, expectedLink) => {
  const id = uniqueId('order');
  const data = { id, order_number: 'RO0001', order_status, is_offered, user_uid: customer() };
  await documents.write(
    { kind: 'merge', path, data: { order_id: id } },
    { kind: 'replace', path: `orders/${id}`, data },
  );
  chat.start();
  await vi.waitFor(() => expect(chat.isReady).toBe(true));
  const { page, parameters } = chat.subject ?? {};
  expect(page && { page, ...parameters }).toEqual(expectedLink() && { ...expectedLink(), id });
});

test.each([
  ['advertisement', 'campaigns', 'campaign_id', new GeoPoint(21.59, 39.15)],
  ['order', 'orders', 'order_id', new GeoPoint(26.42, 50.09)],
])(
  'without the position of the user, the map for sending a place opens at the %s',
  async (_, collection, key, place) => {
    const id = uniqueId(collection);
    const data = { id, area: 90, user_uid: omar, location_point: place };
    await documents.write(
      { kind: 'merge', path, data: { [key]: id } },
      { kind: 'replace', path: `${collection}/${id}`, data },
    );
    chat.start();
    await vi.waitFor(() => expect(chat.isReady).toBe(true));
    void chat.attachments.pickLocation();
    await vi.waitFor(() => expect(Object(stack.screens.at(-1)?.page).props).toEqual({ initialLocation: place }));
  },
);

test('messages read while offline are marked as seen once the network is back, even if the chat was closed', async () => {
  await storeMessage('read', sara, 60);
  vi.spyOn(MessagesRepo.instance, 'setAllMessagesToSeen').mockResolvedValueOnce(false);
  const onReachableAgain = vi.spyOn(network, 'onReachableAgain').mockReturnValue(() => {});
  chat.start();
  await vi.waitFor(() => expect(onReachableAgain).toHaveBeenCalledOnce());
  chat.dispose();
  await storeMessage('after', sara, 0);
  onReachableAgain.mock.calls[0]?.[0]();
  await vi.waitFor(async () => expect(await isSeen('read')).toBe(true));
  expect(await isSeen('after')).toBe(false);
});

test('the first message activates the chat, and messages keep their state when they are stored', async () => {
  const activate = vi.spyOn(conversations, 'activateConversation');
  chat.start();
  await vi.waitFor(() => expect(chat.isReady).toBe(true));
  chat.setText('Hello');
  chat.sendMessage();
  const [{ message }] = chat.visibleMessages as [ShownMessage];
  const item = chat.itemOf(message);
  chat.setText('Are you there?');
  chat.sendMessage();
  await vi.waitFor(() => expect(chat.visibleMessages.map(({ unsent }) => unsent)).toEqual([undefined, undefined]));
  // Their order can change if both were stored in the same millisecond.
  const stored = chat.visibleMessages.find(({ message: { id } }) => id === message.id) as ShownMessage;
  expect(stored.message).not.toBe(message);
  expect([chat.itemOf(stored.message) === item, item.chatMessage === stored.message]).toEqual([true, true]);
  expect(activate.mock.calls).toEqual([[chat.conversationId]]);
});

test('the menu blocks and unblocks the other user', async () => {
  const block = () => documents.read(`blocked_list/${omar}-${sara}`);
  chat.start();
  await vi.waitFor(() => expect(chat.rules.blocking).toBe('block_sender'));
  await chat.changeBlock();
  expect(await block()).toMatchObject({ blocker_id: omar });
  await vi.waitFor(() => expect(chat.rules.blocking).toBe('unblock'));
  await chat.changeBlock();
  expect(await block()).toBeUndefined();
});

test('an empty chat receives new messages even if the clock of a phone is wrong', async () => {
  const now = Date.now();
  const clock = vi.spyOn(Date, 'now').mockReturnValue(now + 3 * 24 * 3_600_000);
  chat.start();
  await vi.waitFor(() => expect(chat.history.loadedPageCount).toBe(1));
  clock.mockReturnValue(now);
  await storeMessage('new', sara, 0);
  await vi.waitFor(() => expect(chat.visibleMessages.map(({ message }) => message.id)).toEqual(['new']));
});

test('typed text stays in its chat until it is sent, and is dropped when another user signs in', async () => {
  chat.setText('At five');
  chat.dispose();
  chat = new MessagesScreenProvider(chat.conversationId);
  expect([chat.text, new MessagesScreenProvider(`${chat.conversationId}2`).text]).toEqual(['At five', '']);
  chat.start();
  await vi.waitFor(() => expect(chat.isReady).toBe(true));
  chat.sendMessage();
  expect([chat.text, chat.visibleMessages[0]?.message.messageContent]).toEqual(['', 'At five']);

  chat.setText('Or at six');
  await signInAs(sara);
  expect(chat.text).toBe('');
});

test('closing a chat before it has loaded starts no subscription, and a chat without an id does not exist', async () => {
  const getUserStream = vi.spyOn(UsersRepo.instance, 'getUserStream');
  const getConversationSpy = vi.spyOn(conversations, 'getConversation');
  chat.start();
  chat.dispose();
  await getConversationSpy.mock.results[0]?.value;
  await new Promise((resolve) => setTimeout(resolve));
  expect(getUserStream).not.toHaveBeenCalled();

  const chatWithoutId = new MessagesScreenProvider('');
  chatWithoutId.start();
  await vi.waitFor(() => expect(chatWithoutId.isMissing).toBe(true));
  expect(chatWithoutId.history.hasFailed).toBe(false);
  chatWithoutId.dispose();
});
