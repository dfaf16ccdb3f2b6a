import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { newPerson, servicesForTests, signInAs } from '#testing/services.ts';
import { Timestamp } from '#wire/values.ts';
import type { Conversation } from '../../models/Conversation.ts';
import { ConversationsRepo } from '../../repositories/ConversationsRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { ConversationsProvider } from './ConversationsProvider.ts';

const { documents } = await servicesForTests();

let omar: string;
let chats: ConversationsProvider;

/** Stores a last message for each given chat. Times are numbers too: the higher, the later. */
const say = (...said: [chat: number, at: number][]) =>
  documents.write(
    ...said.map(([chat, at]) => ({
      kind: 'merge' as const,
      path: `conversations/${omar}-x-${chat}`,
      data: { members_ids: [omar, 'x'], is_active: true, last_message: { time: new Timestamp(at) } },
    })),
  );
const upTo = (length: number, from = 0) => Array.from({ length }, (_, n): [number, number] => [from + n, from + n]);
const numbers = () => chats.conversations.map(({ uid }) => Number(uid?.split('-').at(-1)));
const readMore = () => chats.reading.value?.readMore();
const chat = (number: number) => chats.conversations.find(({ uid }) => uid?.endsWith(`-${number}`)) as Conversation;

beforeEach(async () => {
  omar = newPerson('omar');
  await signInAs(omar, { uid: omar });
  chats = new ConversationsProvider();
});
afterEach(() => {
  chats.dispose();
  vi.restoreAllMocks();
});

test('the latest chats are live and earlier ones come in pages, without gaps or duplicates when messages arrive meanwhile', async () => {
  await say(...upTo(210));
  chats.start();
  const latest = upTo(100, 110).map(([n]) => n);
  await expect.poll(numbers).toEqual(latest.reverse());
  await readMore();
  expect(numbers()).toHaveLength(200);

  // New messages in a chat that is not loaded yet, in one that is, and in a new chat.
  await say([3, 300], [50, 301], [210, 302]);
  await expect.poll(() => numbers().slice(0, 4)).toEqual([210, 50, 3, 209]);
  await readMore();
  expect(numbers().toSorted((a, b) => a - b)).toEqual(upTo(211).map(([n]) => n));
  expect(chats.reading.value?.hasMore).toBe(false);

  await say(...upTo(150, 400));
  await expect.poll(() => numbers()[0]).toBe(549);
  for (let page = 0; page < 3; page++) await readMore();
  expect(numbers()).toHaveLength(211 + 150);
});

test('a chat is only deleted after confirmation, even if it is not among the latest ones', async () => {
  await say(...upTo(110));
  chats.start();
  await expect.poll(numbers).toHaveLength(100);
  await readMore();
  const ask = vi.spyOn(FeedbackService.instance, 'ask').mockResolvedValue(false);
  const remove = vi.spyOn(ConversationsRepo.instance, 'deleteConversation');
  await chats.deleteChat(chat(5));
  expect(remove).not.toHaveBeenCalled();

  ask.mockResolvedValue(true);
  for (const number of [5, 105]) await chats.deleteChat(chat(number));
  await expect.poll(numbers).toHaveLength(108);
  expect([chat(5), chat(105)]).toEqual([undefined, undefined]);
});
