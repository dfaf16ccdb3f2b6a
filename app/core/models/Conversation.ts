import { ChatMessage } from './ChatMessage.ts';
import { ConversationMembers } from './ConversationMembers.ts';
import { integer, nested, nestedList, text, texts, truth } from './fields.ts';
import { record } from './record.ts';

/** A chat of two people about an advertisement, an order or a ticket. */
export class Conversation extends record({
  isEnd: truth('is_end').readsAs(false),
  senderName: text('sender_name').readsAs(''),
  senderImage: text('sender_image').readsAs(''),
  lastMessage: nested('last_message', () => ChatMessage),
  unreadMessage: integer('unread_message').or(0),
  /** Whoever was written to first, then whoever began. */
  membersIds: texts('members_ids').or([]),
  members: nestedList('members', () => ConversationMembers).or([]),
  /** Listed, from the first message on. */
  isActive: truth('is_active').readsAs(false),
  uid: text('uid').orDocumentId(),
  orderId: text('order_id').readsAs(''),
  campaignId: text('campaign_id').readsAs(''),
  ticketId: text('ticket_id').readsAs(''),
  orderNumber: text('order_number'),
  campaignNumber: text('campaign_number'),
  ticketNumber: text('ticket_number'),
  isKpfSupport: truth('is_kpf_support').readsAs(false),
  hideConversationFromUser: truth('hide_conversation_from_user'),
  hideConversationFromProvider: truth('hide_conversation_from_provider'),
  /** Who deleted the chat. The next message brings it back. */
  hiddenFor: texts('hidden_for').leftOutWhenAbsent(),
}) {
  constructor(values?: Partial<Conversation>) {
    super(values);
    if (this.lastMessage) this.lastMessage.id ??= this.uid;
  }

  /** Older apps say only that it was deleted, not by whom: then it is gone for both. */
  isHiddenFor(uid: string | undefined): boolean {
    if (!this.hiddenFor?.length) return this.hideConversationFromUser === true;
    return uid !== undefined && this.hiddenFor.includes(uid);
  }
}
