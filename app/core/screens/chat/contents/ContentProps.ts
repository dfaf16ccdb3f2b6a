import type { MessageItemProvider } from '../../../widgets/chat/MessageItemProvider.ts';
import type { OutgoingMessage } from '../Outbox.ts';

export interface ContentProps {
  item: MessageItemProvider;
  /** The outgoing message. Undefined once the message is stored. */
  unsent?: OutgoingMessage | undefined;
}
