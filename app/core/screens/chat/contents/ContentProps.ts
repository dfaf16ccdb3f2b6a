import type { MessageItemProvider } from '../../../widgets/chat/MessageItemProvider.ts';
import type { OutgoingMessage } from '../Outbox.ts';

export interface ContentProps {
  item: MessageItemProvider;
  /** The message's entry in the outbox. Undefined if the message is stored. */
  unsent?: OutgoingMessage | undefined;
}
