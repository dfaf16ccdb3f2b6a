import { isFinished, type OrderStatus } from '#wire/orderSteps.ts';
import type { Block } from '../../models/Block.ts';

export interface ChatRulesInput {
  uid: string | undefined;
  isWithSupport: boolean;
  /**
   * Whether the chat was opened from its order. If so, the user can no longer write after the order is finished. In a
   * chat opened from anywhere else, they still can.
   */
  isFromOrder: boolean;
  /**
   * Whether the chat has ended, for example because support has closed the ticket. Like `orderStatus`, this is read
   * when the chat opens, and later changes are ignored.
   */
  isEnd: boolean;
  orderStatus: OrderStatus | undefined;
  /** Undefined until it is loaded, and null if neither user has blocked the other. */
  block: Block | null | undefined;
}

export interface ChatRules {
  mayReply: boolean;
  showsPresence: boolean;
  /** Text key of the menu item that blocks or unblocks the other user. Undefined if the menu has no such item. */
  blocking: 'block_sender' | 'unblock' | undefined;
}

export function chatRules({ uid, isWithSupport, isFromOrder, isEnd, orderStatus, block }: ChatRulesInput): ChatRules {
  const isOpen = !isEnd && !isFinished(orderStatus);
  const mayBlock = isOpen && !isWithSupport && block !== undefined;
  return {
    mayReply: (isOpen || (!isFromOrder && !isEnd)) && !block,
    showsPresence: isOpen && block === null,
    blocking: mayBlock ? (block?.isBy(uid) ? 'unblock' : 'block_sender') : undefined,
  };
}
