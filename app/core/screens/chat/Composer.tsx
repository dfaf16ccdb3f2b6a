import { observer } from 'mobx-react-lite';
import { getTimeFromDuration } from '../../localization/getTimeFromDuration.ts';
import { tr } from '../../localization/tr.ts';
import { useAutoGrowTextarea } from '../../widgets/forms/useAutoGrowTextarea.ts';
import { Spinner } from '../../widgets/Spinner.tsx';
import { AttachmentMenu } from './AttachmentMenu.tsx';
import { ClipBar } from './ClipBar.tsx';
import styles from './Composer.module.css';
import type { MessagesScreenProvider } from './MessagesScreenProvider.ts';
import { SendButton } from './SendButton.tsx';

/** Input bar for writing text, recording voice clips and adding attachments. */
export const Composer = observer(function Composer({ chat }: { chat: MessagesScreenProvider }) {
  const { voice } = chat;
  if (voice.clip) return <ClipBar clip={voice.clip} chat={chat} />;
  return (
    <div className={styles.bar}>
      <div className={styles.box}>
        <TextField chat={chat} />
        {voice.isRecording ? (
          <time className={styles.recorded}>{getTimeFromDuration(voice.seconds)}</time>
        ) : (
          <>
            {chat.isSendingMedia && <Spinner className={styles.sending} />}
            <AttachmentMenu attachments={chat.attachments} />
          </>
        )}
      </div>
      <SendButton chat={chat} />
    </div>
  );
});

const TextField = observer(function TextField({ chat }: { chat: MessagesScreenProvider }) {
  const textArea = useAutoGrowTextarea();
  const hint = chat.voice.isRecording ? tr('currently recording') : tr('write_msg_text');
  return (
    <textarea
      ref={textArea}
      rows={1}
      // While the field is empty, use the direction of the app, which fits the placeholder.
      dir={chat.text ? 'auto' : undefined}
      value={chat.text}
      placeholder={hint}
      aria-label={hint}
      onChange={({ currentTarget }) => chat.setText(currentTarget.value)}
    />
  );
});
