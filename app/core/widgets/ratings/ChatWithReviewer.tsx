import Menu from '@mui/material/Menu';
import MenuItem from '@mui/material/MenuItem';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { useBackKey } from '../../navigation/EntryContext.ts';
import { openChat } from '../../services/openChat.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import { Spinner } from '../Spinner.tsx';
import styles from './ChatWithReviewer.module.css';

/** A small menu from which the person can write to whoever has rated them. It stays until the chat is there. */
export const ChatWithReviewer = observer(function ChatWithReviewer({ reviewerId }: { reviewerId: string }) {
  const [button, setButton] = useState<HTMLElement>();
  const [isOpening, setIsOpening] = useState(false);
  const close = () => setButton(undefined);
  useBackKey(close, button !== undefined);

  async function chat() {
    setIsOpening(true);
    await openChat(reviewerId);
    setIsOpening(false);
    close();
  }

  return (
    <>
      <ButtonFrame
        className={styles.button}
        aria-label={tr('chat')}
        aria-haspopup="menu"
        onClick={({ currentTarget }) => setButton(currentTarget)}
      >
        <Icon name="comment-dots" size={20} color="chosen" />
      </ButtonFrame>
      <Menu open={button !== undefined} anchorEl={button} onClose={close}>
        <MenuItem disabled={isOpening} onClick={chat}>
          {tr('chatWithReviewer')}
          {isOpening && <Spinner className={styles.spinner} />}
        </MenuItem>
      </Menu>
    </>
  );
});
