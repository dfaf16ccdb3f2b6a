import type { MessageItemProvider } from '../../../widgets/chat/MessageItemProvider.ts';
import type { Unsent } from '../Outbox.ts';

export interface ContentProps {
  item: MessageItemProvider;
  /** Present until the message is stored. */
  unsent?: Unsent | undefined;
}
