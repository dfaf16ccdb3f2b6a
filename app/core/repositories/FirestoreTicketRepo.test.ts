import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { submitConsoleDecision } from '#testing/submitConsoleDecision.ts';
import { setApplicationType } from '../data/applicationType.ts';
import { firstValueOf } from '../data/subscribable.ts';
import { Ticket } from '../models/Ticket.ts';
import { ConversationsRepo } from './ConversationsRepo.ts';
import { FirestoreTicketRepo } from './FirestoreTicketRepo.ts';
import { MessagesRepo } from './MessagesRepo.ts';
import { UsersRepo } from './UsersRepo.ts';

const repo = FirestoreTicketRepo.instance;
const { documents, address } = await servicesForTests();
let uid: string;

beforeEach(async () => {
  uid = uniqueId();
  await signInAs(uid, { uid, full_name: `Sara ${uid}`, user_app_language: 'en' });
});
afterEach(() => {
  vi.restoreAllMocks();
  setApplicationType('user');
});

const newTicket = () =>
  new Ticket({
    ticketCategory: 'Payments',
    ticketType: 'Payments',
    ticketCategoryId: 'payments',
    message: ' I paid twice.\n\nPlease help. ',
  });

const readMessages = async (conversationId: string | undefined) => {
  await documents.settled();
  const messages = await firstValueOf(MessagesRepo.instance.getConversationMessagesStream(`${conversationId}`));
  return messages.map(({ messageContent }) => messageContent);
};

test('only topics that are still offered are returned, with their stored id if they have one', async () => {
  const category = `tickets_categories/${uniqueId('category')}`;
  const topicWrite = (id: string, data: object) => ({
    kind: 'replace' as const,
    path: `${category}/tickets/${id}`,
    data: { name_en: id, ...data },
  });
  await documents.write(topicWrite('a', { deleted: false }), topicWrite('b', { deleted: false, id: 'other' }));
  await documents.write(topicWrite('c', { deleted: true }), topicWrite('d', {}));
  const topics = await repo.getFireStoreTicketsForSomeCategory(category.split('/')[1] as string);
  expect(topics.map(({ id, nameEn }) => [id, nameEn])).toEqual([
    ['a', 'a'],
    ['other', 'b'],
  ]);
});

test('a ticket starts a support chat that can be answered and closed on the console', async () => {
  const ticket = newTicket();
  const { uid: id } = await repo.createTicket(ticket, uid);
  expect(await readMessages(id)).toEqual(['I paid twice. Please help.']);
  const [stored] = await UsersRepo.instance.getUserOrProviderTickets(uid);
  expect(stored).toMatchObject({ id: ticket.id, conversationRef: `/conversations/${id}`, message: ticket.message });
  const path = `conversations/${id}`;
  expect(await documents.read(path)).toMatchObject({
    ticket_number: ticket.ticketNumber,
    is_kpf_support: true,
    is_active: true,
    members: [{ uid: 'QeshSupportTeam' }, { uid, unseen_messages_count: 1 }],
  });

  const isOnConsole = async () => (await (await fetch(`${address}/console/tickets`)).text()).includes(uid);
  expect(await isOnConsole()).toBe(true);
  expect(await submitConsoleDecision('tickets', path, 'answer')).toBe(false);
  expect(await submitConsoleDecision('tickets', path, 'answer', 'You have it back.')).toBe(true);
  expect(await readMessages(id)).toEqual(['You have it back.', 'I paid twice. Please help.']);
  expect(await isOnConsole()).toBe(false);
  expect(await submitConsoleDecision('tickets', path, 'close')).toBe(true);
  expect((await ConversationsRepo.instance.getConversation(`${id}`)).isEnd).toBe(true);
  expect(await submitConsoleDecision('tickets', path, 'answer', 'One more thing')).toBe(false);
  // An answer causes no notification, because its chat message is already pushed to the user.
  const notices = await documents.query({ collection: `users/${uid}/user_notifications` });
  expect(notices.map(({ data }) => data.title)).toEqual(['Your ticket has been closed']);
});

test('tickets of the provider app are separate from those of the user app', async () => {
  setApplicationType('provider');
  const { uid: id } = await repo.createTicket(newTicket(), uid);
  expect(await readMessages(id)).toEqual(['I paid twice. Please help.']);
  expect(await UsersRepo.instance.getUserOrProviderTickets(uid)).toMatchObject([
    { conversationRef: `/conversations/${id}` },
  ]);
  setApplicationType('user');
  expect(await UsersRepo.instance.getUserOrProviderTickets(uid)).toEqual([]);
});

test.each<[string, () => void]>([
  [
    'chat',
    () => vi.spyOn(ConversationsRepo.instance, 'createTicketConversation').mockRejectedValueOnce(new Error('offline')),
  ],
  ['message', () => vi.spyOn(MessagesRepo.instance, 'sendChatMessage').mockRejectedValueOnce(new Error('offline'))],
])('if creating its %s fails, a ticket is completed by a retry or by opening it', async (_, fail) => {
  const ticket = newTicket();
  fail();
  await expect(repo.createTicket(ticket, uid)).rejects.toThrow('offline');
  ticket.message = 'I paid three times.';
  const chat = await repo.createTicket(ticket, uid);
  expect(await readMessages(chat.uid)).toEqual(['I paid three times.']);
  expect(await UsersRepo.instance.getUserOrProviderTickets(uid)).toMatchObject([
    { id: ticket.id, message: 'I paid three times.', conversationRef: `/conversations/${chat.uid}` },
  ]);

  fail();
  await expect(repo.createTicket(newTicket(), uid)).rejects.toThrow('offline');
  const [unfinished] = (await UsersRepo.instance.getUserOrProviderTickets(uid)).filter(({ id }) => id !== ticket.id);
  for (const _tap of ['first', 'second'])
    expect(await readMessages((await repo.openTicket(unfinished as Ticket, uid)).uid)).toEqual([
      'I paid twice. Please help.',
    ]);
});

test('a ticket message that is edited after a lost response is sent as a second message', async () => {
  const ticket = newTicket();
  const send = MessagesRepo.instance.sendChatMessage.bind(MessagesRepo.instance);
  vi.spyOn(MessagesRepo.instance, 'sendChatMessage').mockImplementationOnce(async (...message) => {
    await send(...message);
    throw new Error('offline');
  });
  await expect(repo.createTicket(ticket, uid)).rejects.toThrow('offline');
  await documents.settled();
  ticket.message = 'I paid three times.';
  const chat = await repo.createTicket(ticket, uid);
  expect(await readMessages(chat.uid)).toEqual(['I paid three times.', 'I paid twice. Please help.']);
});
