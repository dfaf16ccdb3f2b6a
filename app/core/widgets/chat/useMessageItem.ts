import { useEffect } from 'react';
import type { ChatMessage } from '../../models/ChatMessage.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { useStateObject } from '../useStateObject.ts';
import { MessageItemProvider } from './MessageItemProvider.ts';

/** For the bubble of a message, which is an observer. Its sound pauses while another screen covers the chat. */
export function useMessageItem(message: ChatMessage): MessageItemProvider {
  const item = useStateObject(() => new MessageItemProvider(message));
  const { isCovered } = useEntry();

  useEffect(() => {
    if (isCovered) item.pauseAudio();
  }, [isCovered, item]);

  return item;
}
