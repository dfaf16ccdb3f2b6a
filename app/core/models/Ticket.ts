import { Timestamp } from '#wire/values.ts';
import { text, timestamp } from './fields.ts';
import { record } from './record.ts';

/** A user's request to the support team, which answers in the linked conversation. */
export class Ticket extends record({
  /** Names of the category and the type, in the user's language when the ticket was sent. */
  ticketCategory: text('ticket_category'),
  ticketType: text('ticket_type'),
  ticketCategoryId: text('ticket_category_id'),
  ticketTypeId: text('ticket_type_id'),
  dateTime: timestamp('date_time').writesAs(Timestamp.now),
  id: text('id'),
  /** "/conversations/" followed by the conversation id. */
  conversationRef: text('conversation_ref'),
  message: text('message'),
  ticketNumber: text('ticket_number'),
}) {}
