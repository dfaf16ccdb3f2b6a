import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { Timestamp } from '#wire/values.ts';
import type { Conversation } from '../../models/Conversation.ts';
import { ConversationsRepo } from '../../repositories/ConversationsRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { ConversationsProvider } from './ConversationsProvider.ts';

const { documents } = await servicesForTests();

let omar: string;
let chats: ConversationsProvider;

/** Stores a last message for each given chat. Chats and times are numbers, and higher times are later. */
const storeLastMessages = (...messages: [chat: number, at: number][]) =>
  documents.write(
    ...messages.map(([chat, at]) => ({
      kind: 'merge' as const,
      path: `conversations/${omar}-x-${chat}`,
      data: { members_ids: [omar, 'x'], is_active: true, last_message: { time: new Timestamp(at) } },
    })),
  );
const oneMessagePerChat = (length: number, from = 0) =>
  Array.from({ length }, (_, n): [number, number] => [from + n, from + n]);
const shownNumbers = () => chats.conversations.map(({ uid }) => Number(uid?.split('-').at(-1)));
const loadNextPage = () => chats.loadedPages.value?.loadMore();
const chat = (number: number) => chats.conversations.find(({ uid }) => uid?.endsWith(`-${number}`)) as Conversation;

beforeEach(async () => {
  omar = uniqueId('omar');
  await signInAs(omar, { uid: omar });
  chats = new ConversationsProvider();
});
afterEach(() => {
  chats.dispose();
  vi.restoreAllMocks();
});

test('the latest chats are live and earlier ones come in pages, without gaps or duplicates when messages arrive meanwhile', async () => {
  await storeLastMessages(...oneMessagePerChat(210));
  chats.start();
  const latest = oneMessagePerChat(100, 110).map(([n]) => n);
  await expect.poll(shownNumbers).toEqual(latest.reverse());
  await loadNextPage();
  expect(shownNumbers()).toHaveLength(200);

  // New messages in a chat that is not loaded yet, in one that is, and in a new chat.
  await storeLastMessages([3, 300], [50, 301], [210, 302]);
  await expect.poll(() => shownNumbers().slice(0, 4)).toEqual([210, 50, 3, 209]);
  await loadNextPage();
  expect(shownNumbers().toSorted((a, b) => a - b)).toEqual(oneMessagePerChat(211).map(([n]) => n));
  expect(chats.loadedPages.value?.hasMore).toBe(false);

  await storeLastMessages(...oneMessagePerChat(150, 400));
  await expect.poll(() => shownNumbers()[0]).toBe(549);
  for (let page = 0; page < 3; page++) await loadNextPage();
  expect(shownNumbers()).toHaveLength(211 + 150);
});

test('a chat is only deleted after confirmation, even if it is not among the latest ones', async () => {
  await storeLastMessages(...oneMessagePerChat(110));
  chats.start();
  await expect.poll(shownNumbers).toHaveLength(100);
  await loadNextPage();
  const ask = vi.spyOn(FeedbackService.instance, 'confirm').mockResolvedValue(false);
  const remove = vi.spyOn(ConversationsRepo.instance, 'deleteConversation');
  await chats.deleteChat(chat(5));
  expect(remove).not.toHaveBeenCalled();

  ask.mockResolvedValue(true);
  for (const number of [5, 105]) await chats.deleteChat(chat(number));
  await expect.poll(shownNumbers).toHaveLength(108);
  expect([chat(5), chat(105)]).toEqual([undefined, undefined]);
});
