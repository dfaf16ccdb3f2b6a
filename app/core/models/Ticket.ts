import { Timestamp } from '#wire/values.ts';
import { text, timestamp } from './fields.ts';
import { record } from './record.ts';

/** A person's request to the support, which answers in the conversation that it names. */
export class Ticket extends record({
  /** The names of category and type, in the language in which they were chosen. */
  ticketCategory: text('ticket_category'),
  ticketType: text('ticket_type'),
  ticketCategoryId: text('ticket_category_id'),
  ticketTypeId: text('ticket_type_id'),
  dateTime: timestamp('date_time').writesAs(Timestamp.now),
  id: text('id'),
  /** "/conversations/" and the conversation's id. */
  conversationRef: text('conversation_ref'),
  message: text('message'),
  ticketNumber: text('ticket_number'),
}) {}
