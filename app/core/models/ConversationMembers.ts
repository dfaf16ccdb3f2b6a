import { integer, text } from './fields.ts';
import { lastSeen } from './lastSeen.ts';
import { record } from './record.ts';

/** A single member of a conversation, despite the plural name. */
export class ConversationMembers extends record({
  name: text('name'),
  lastSeen: lastSeen('last_seen'),
  uid: text('uid'),
  image: text('image'),
  /** Number of messages from this member that the other member has not seen. */
  unseenMessagesCount: integer('unseen_messages_count').or(0),
  phoneNumber: text('phone_number'),
}) {}
