import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import styles from './Composer.module.css';
import type { MessagesScreenProvider } from './MessagesScreenProvider.ts';

/** Where one writes. */
export const Composer = observer(function Composer({ chat }: { chat: MessagesScreenProvider }) {
  return (
    <div className={styles.bar}>
      <div className={styles.box}>
        <textarea
          rows={1}
          dir="auto"
          value={chat.text}
          placeholder={tr('write_msg_text')}
          aria-label={tr('write_msg_text')}
          onChange={({ currentTarget }) => chat.type(currentTarget.value)}
        />
      </div>
      <ButtonFrame
        className={styles.send}
        aria-label={tr('send')}
        disabled={!chat.text.trim()}
        // Without the focus the keyboard would go.
        onMouseDown={(event) => event.preventDefault()}
        onClick={chat.sendMessage}
      >
        <Icon name="paper-plane" size={18} directional />
      </ButtonFrame>
    </div>
  );
});
