import { ChatMessage } from './ChatMessage.ts';
import { ConversationMembers } from './ConversationMembers.ts';
import { boolean, integer, nested, nestedList, text, texts } from './fields.ts';
import { record } from './record.ts';

/** A chat about an advertisement, an order or a ticket. Both members can read all fields, so store no secrets here. */
export class Conversation extends record({
  isEnd: boolean('is_end').readsAs(false),
  senderName: text('sender_name').readsAs(''),
  senderImage: text('sender_image').readsAs(''),
  lastMessage: nested('last_message', () => ChatMessage),
  /** Only kept for other apps. This app reads the numbers of unseen messages from `members`. */
  unreadMessage: integer('unread_message').or(0),
  /** Uid of the user who was contacted, then uid of the user who started the chat. */
  membersIds: texts('members_ids').or([]),
  members: nestedList('members', () => ConversationMembers).or([]),
  /** Whether the chat appears in its members' chat lists. True from the first message on. */
  isActive: boolean('is_active').readsAs(false),
  uid: text('uid').orDocumentId(),
  orderId: text('order_id').readsAs(''),
  campaignId: text('campaign_id').readsAs(''),
  ticketId: text('ticket_id').readsAs(''),
  orderNumber: text('order_number'),
  campaignNumber: text('campaign_number'),
  ticketNumber: text('ticket_number'),
  /** Whether the chat is with the support team. */
  isKpfSupport: boolean('is_kpf_support').readsAs(false),
  hideConversationFromUser: boolean('hide_conversation_from_user'),
  hideConversationFromProvider: boolean('hide_conversation_from_provider'),
  /** Uids of the members who deleted the chat. The next message makes it visible again. */
  hiddenFor: texts('hidden_for').omitIfAbsent(),
}) {
  constructor(values?: Partial<Conversation>) {
    super(values);
    if (this.lastMessage) this.lastMessage.id ??= this.uid;
  }

  /**
   * Whether the chat is hidden for this user. Chats that were deleted in older app versions are hidden for both
   * members.
   */
  isHiddenFor(uid: string | undefined): boolean {
    if (!this.hiddenFor?.length) return this.hideConversationFromUser === true;
    return uid !== undefined && this.hiddenFor.includes(uid);
  }
}
