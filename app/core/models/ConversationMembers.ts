import { integer, text } from './fields.ts';
import { lastSeen } from './lastSeen.ts';
import { record } from './record.ts';

/** One of the two members of a conversation. */
export class ConversationMembers extends record({
  name: text('name'),
  lastSeen: lastSeen('last_seen'),
  uid: text('uid'),
  image: text('image'),
  /** How many of this member's messages the other has not seen. */
  unseenMessagesCount: integer('unseen_messages_count').or(0),
  phoneNumber: text('phone_number'),
}) {}
