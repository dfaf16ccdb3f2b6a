// Support tickets, and the topics to choose from.

import { Timestamp } from '#wire/values.ts';
import { applicationType } from '../data/applicationType.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { requestNumber } from '../data/requestNumber.ts';
import { applyStored, storeRecord } from '../data/storeRecord.ts';
import type { Conversation } from '../models/Conversation.ts';
import { FirestoreTicket } from '../models/FirestoreTicket.ts';
import type { Ticket } from '../models/Ticket.ts';
import { ConversationsRepo } from './ConversationsRepo.ts';
import { MessagesRepo, textMessage } from './MessagesRepo.ts';

export class FirestoreTicketRepo {
  static readonly instance = new FirestoreTicketRepo();

  getFireStoreTicketsCategories(): Promise<FirestoreTicket[]> {
    return findOfferedTopics('tickets_categories');
  }

  getFireStoreTicketsForSomeCategory(categoryId: string): Promise<FirestoreTicket[]> {
    return findOfferedTopics(FirestorePath.firestoreTicket(categoryId));
  }

  /**
   * Stores the ticket and sends the user's message in a new support chat. A retry with the same record continues where
   * the failed call stopped, so it does not create a second ticket.
   */
  async createTicket(ticket: Ticket, uid: string, isUser = applicationType() === 'user'): Promise<Conversation> {
    const collection = (isUser ? FirestorePath.userTicketsCollection : FirestorePath.providerTicketsCollection)(uid);
    if (!ticket.id)
      await storeRecord(collection, ticket, {
        initialValues: async () => ({ ticketNumber: await requestNumber('ticket') }),
      });
    const conversation = await ConversationsRepo.instance.createTicketConversation({ ticketId: `${ticket.id}` });
    const stored = { conversationRef: `/conversations/${conversation.uid}`, dateTime: Timestamp.now() };
    await FirestoreService.instance.update({
      path: `${collection}/${ticket.id}`,
      data: ticket.copy(stored).changes(),
    });
    applyStored(ticket, stored);
    const { lastMessage } = conversation;
    const message = textMessage(ticket.message ?? '');
    const wasEdited = lastMessage?.senderId === uid && lastMessage.messageContent !== message.messageContent;
    if (!lastMessage || wasEdited) await MessagesRepo.instance.sendChatMessage(message, `${conversation.uid}`);
    return conversation;
  }

  /** Returns the chat of a stored ticket. Creates the chat first if `createTicket` was interrupted. */
  async openTicket(ticket: Ticket, uid: string): Promise<Conversation> {
    const [, , id] = ticket.conversationRef?.split('/') ?? [];
    const conversation = id ? await ConversationsRepo.instance.getConversation(id) : undefined;
    return conversation?.lastMessage ? conversation : this.createTicket(ticket, uid);
  }
}

function findOfferedTopics(path: string): Promise<FirestoreTicket[]> {
  return FirestoreService.instance.getCollectionListWithCondition({
    path,
    builder: (map, id) => FirestoreTicket.fromMap(map, id),
    queryBuilder: (query) => query.where('deleted', 'equal', false),
  });
}
