import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { openChat } from '../../screens/chat/openChat.ts';
import { MenuButton } from '../buttons/MenuButton.tsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './ChatWithReviewer.module.css';

/** Button with a small menu to start a chat with the author of a rating. */
export const ChatWithReviewer = observer(function ChatWithReviewer({ reviewerId }: { reviewerId: string }) {
  return (
    <MenuButton
      className={styles.button}
      aria-label={tr('chat')}
      items={[{ label: tr('chatWithReviewer'), onClick: () => openChat(reviewerId) }]}
    >
      <Icon name="comment-dots" size={20} color="selected" />
    </MenuButton>
  );
});
