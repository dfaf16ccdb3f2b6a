import type { Unsent } from '../../../services/Outbox.ts';
import type { MessageItemProvider } from '../../../widgets/chat/MessageItemProvider.ts';

export interface ContentProps {
  item: MessageItemProvider;
  /** While it is not stored. */
  unsent?: Unsent | undefined;
}
