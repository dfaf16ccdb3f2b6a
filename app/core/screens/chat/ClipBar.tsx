import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import styles from './ClipBar.module.css';
import { ClipLine } from './contents/ClipLine.tsx';
import type { MessagesScreenProvider } from './MessagesScreenProvider.ts';
import type { RecordedClip } from './RecordedClip.ts';

/**
 * Replaces the text field while a recorded voice clip is waiting to be sent. As in media players, the playback progress
 * runs from left to right, in Arabic too.
 */
export const ClipBar = observer(function ClipBar({ clip, chat }: { clip: RecordedClip; chat: MessagesScreenProvider }) {
  const { isPlaying, playedFraction, playAudio, pauseAudio } = clip.item;
  return (
    <div className={styles.bar} dir="ltr">
      {!clip.isSending && (
        <ButtonFrame aria-label={tr('delete')} onClick={chat.voice.clearAudio}>
          <Icon name="states/bin" size={22} color="danger" />
        </ButtonFrame>
      )}
      <ButtonFrame className={styles.send} aria-label={tr('send')} busy={clip.isSending} onClick={chat.sendClip}>
        <Icon name="paper-plane" size={18} directional />
      </ButtonFrame>
      <ClipLine fraction={playedFraction} />
      <ButtonFrame aria-label={isPlaying ? tr('pause') : tr('play')} onClick={isPlaying ? pauseAudio : playAudio}>
        <Icon name={isPlaying ? 'pause' : 'play'} size={20} color="title" />
      </ButtonFrame>
    </div>
  );
});
