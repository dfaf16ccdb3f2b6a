import { isFinished, type OrderStatus } from '#wire/orderSteps.ts';
import type { Block } from '../../models/Block.ts';

/** Everything that determines what the user may do in a chat. */
export interface ChatRulesInput {
  uid: string | undefined;
  isWithSupport: boolean;
  /**
   * Whether the chat was opened from its order. It is then closed once the work is done. If opened from anywhere else,
   * the user can still write to the provider.
   */
  isFromOrder: boolean;
  /** Whether the chat was closed. Like `orderStatus`, only read when the chat opens. */
  isEnd: boolean;
  orderStatus: OrderStatus | undefined;
  /** Undefined until it is known, and null if neither user blocks the other. */
  block: Block | null | undefined;
}

export interface ChatRules {
  mayReply: boolean;
  showsPresence: boolean;
  /** The action offered in the menu. */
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
