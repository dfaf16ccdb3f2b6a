import type { MessageItemProvider } from '../../../widgets/chat/MessageItemProvider.ts';
import type { OutgoingMessage } from '../Outbox.ts';

export interface ContentProps {
  item: MessageItemProvider;
  /** Present until the message is stored. */
  unsent?: OutgoingMessage | undefined;
}
