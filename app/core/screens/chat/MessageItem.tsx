import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { AuthService } from '../../data/AuthService.ts';
import { timeOfDay } from '../../localization/dates.ts';
import { tr } from '../../localization/tr.ts';
import type { ChatMessage } from '../../models/ChatMessage.ts';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { type RowAction, SwipeableRow } from '../../widgets/lists/SwipeableRow.tsx';
import { Avatar } from '../../widgets/pictures/Avatar.tsx';
import { VisuallyHidden } from '../../widgets/VisuallyHidden.tsx';
import { hasContent, MessageContent } from './MessageContent.tsx';
import styles from './MessageItem.module.css';
import type { MessagesScreenProvider } from './MessagesScreenProvider.ts';
import type { OutgoingMessage } from './Outbox.ts';

interface Props {
  chat: MessagesScreenProvider;
  message: ChatMessage;
  /** The message's entry in the outbox. Undefined if the message is stored. */
  unsent: OutgoingMessage | undefined;
  /** Whether the time is shown. False if the next message is from the same sender and the same day. */
  showsTime: boolean;
}

/**
 * A chat message. The user's own messages are on the left (in Arabic on the right). Messages from the other user are on
 * the opposite side, next to that user's picture.
 */
export const MessageItem = observer(function MessageItem({ chat, message, unsent, showsTime }: Props) {
  if (!hasContent(message)) return null;
  const item = chat.itemOf(message);
  const isOwn = message.senderId === AuthService.instance.currentUserUid();
  const hasFailed = unsent?.state === 'failed';

  const actions: RowAction[] = [];
  if (hasFailed) actions.push({ icon: 'states/bin', label: tr('delete'), onClick: () => chat.discard(unsent) });
  else if (!unsent && !message.hideMessage)
    actions.push(
      { icon: 'states/bin', label: tr('delete'), onClick: () => item.deleteMessage(chat.conversationId) },
      { icon: 'copy', label: tr('copy'), color: 'action', onClick: item.copyMessage },
    );

  return (
    <SwipeableRow side={isOwn ? 'start' : 'end'} actions={actions} className={styles.slides}>
      <div className={clsx(styles.row, isOwn && styles.own, chat.isWithSupport && styles.support)}>
        {!isOwn && <Avatar url={chat.peer?.image} size={40} placeholder="logo" className={styles.avatar} />}
        <div className={styles.content}>
          <VisuallyHidden>{isOwn ? tr('you') : chat.peerName}</VisuallyHidden>
          <MessageContent item={item} unsent={unsent} />
          {/* A rejected text is not covered by the button, so that the user can copy and shorten it. */}
          {hasFailed && (unsent.isFile || !unsent.rejection) && (
            <button type="button" className={styles.again} aria-label={tr('send_again')} onClick={unsent.send} />
          )}
        </div>
        <MessageState message={message} unsent={unsent} showsTime={showsTime} />
      </div>
    </SwipeableRow>
  );
});

const MessageState = observer(function MessageState({
  message,
  unsent,
  showsTime,
}: Pick<Props, 'message' | 'unsent' | 'showsTime'>) {
  if (unsent?.rejection) return <span className={clsx(styles.failed, styles.reason)}>{tr(unsent.rejection)}</span>;
  if (unsent?.state === 'failed')
    return (
      <button type="button" className={styles.failed} tabIndex={-1} onClick={unsent.send}>
        {tr('not_sent')}
      </button>
    );
  if (unsent?.state === 'sending') return <Icon name="clock" size={12} color="hint" label={tr('being_sent')} />;
  const time = message.time?.toDate();
  return showsTime && time ? <time dateTime={time.toISOString()}>{timeOfDay(time)}</time> : null;
});
