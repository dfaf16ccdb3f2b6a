import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { tr } from '../../localization/tr.ts';
import type { ChatMessage } from '../../models/ChatMessage.ts';
import { MessagesRepo } from '../../repositories/MessagesRepo.ts';
import { DynamicLinkService } from '../../services/DynamicLinkService.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { Icon } from '../icons/Icon.tsx';
import { EmptyListText } from '../lists/EmptyListText.tsx';
import { LastMessage } from './LastMessage.tsx';
import { useMessageItem } from './useMessageItem.ts';

const Message = observer(({ message, chat }: { message: ChatMessage; chat: string }) => {
  const item = useMessageItem(message);
  const { messageType = '', name } = message;
  return (
    <RoundedContainer style={{ display: 'flex', alignItems: 'center', gap: '0.8rem', padding: '0 1.2rem' }}>
      {messageType.endsWith('VOICE') && (
        <ButtonFrame aria-label={tr('voice clip')} onClick={item.isPlaying ? item.pauseAudio : item.playAudio}>
          <Icon name={item.isPlaying ? 'pause' : 'play'} />
        </ButtonFrame>
      )}
      {messageType.endsWith('VOICE') && <progress value={item.playedPart} style={{ flex: 1, minWidth: 0 }} />}
      {messageType.endsWith('FILE') && (
        <ButtonFrame aria-label={name} busy={item.isDownloading} onClick={item.openFile}>
          <Icon name={item.isFileDownloaded ? 'circle-check' : 'arrow-down'} /> {name}
        </ButtonFrame>
      )}
      {messageType.endsWith('TEXT') && <span dir="auto">{item.content}</span>}
      {/IMAGE|VIDEO|LOCATION/.test(messageType) && <LastMessage message={message} />}
      {item.isLink && (
        <ButtonFrame onClick={() => DynamicLinkService.instance.launchURL(item.content)}>
          <Icon name="arrow-up-right-from-square" />
        </ButtonFrame>
      )}
      <ButtonFrame aria-label={tr('copy')} style={{ marginInlineStart: 'auto' }} onClick={item.copyMessage}>
        <Icon name="clipboard" />
      </ButtonFrame>
      <ButtonFrame aria-label={tr('delete')} onClick={() => item.deleteMessage(chat)}>
        <Icon name="states/bin" />
      </ButtonFrame>
    </RoundedContainer>
  );
});

/** Of the first of the stored people, who alone can read them. */
const storedChat = (chat: string) =>
  observer(() => {
    const [messages, setMessages] = useState<ChatMessage[]>([]);
    useEffect(() => MessagesRepo.instance.getConversationMessagesStream(chat).listen(setMessages), []);
    if (messages.length === 0) return <EmptyListText>{tr('no_data_yet')}</EmptyListText>;
    return (
      <div style={{ display: 'grid', gap: '0.8rem' }}>
        {messages.map((message) => (
          <Message key={message.id} message={message} chat={chat} />
        ))}
      </div>
    );
  });

export const EveryKind = storedChat('mohammedalqahtani-nouraaldossary-listing707');
export const TwoFilesOfOneName = storedChat('mohammedalqahtani-reemalasiri-order609');
