import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import styles from './ClipBar.module.css';
import { ClipLine } from './contents/ClipLine.tsx';
import type { Clip, VoiceRecorder } from './VoiceRecorder.ts';

/** In place of the field, while a recorded clip waits there. */
export const ClipBar = observer(function ClipBar({ clip, voice }: { clip: Clip; voice: VoiceRecorder }) {
  const { isPlaying, playedPart, playAudio, pauseAudio } = clip.item;
  return (
    <div className={styles.bar}>
      {!voice.isSending && (
        <ButtonFrame aria-label={tr('delete')} onClick={voice.clearAudio}>
          <Icon name="states/bin" size={22} color="danger" />
        </ButtonFrame>
      )}
      <ButtonFrame aria-label={isPlaying ? tr('pause') : tr('play')} onClick={isPlaying ? pauseAudio : playAudio}>
        <Icon name={isPlaying ? 'pause' : 'play'} size={20} color="title" />
      </ButtonFrame>
      <ClipLine part={playedPart} />
      <ButtonFrame className={styles.send} aria-label={tr('send')} busy={voice.isSending} onClick={voice.sendAudio}>
        <Icon name="paper-plane" size={18} directional />
      </ButtonFrame>
    </div>
  );
});
