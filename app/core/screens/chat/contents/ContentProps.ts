import type { MessageItemProvider } from '../../../widgets/chat/MessageItemProvider.ts';
import type { Unsent } from '../Outbox.ts';

export interface ContentProps {
  item: MessageItemProvider;
  /** While it is not stored. */
  unsent?: Unsent | undefined;
}
