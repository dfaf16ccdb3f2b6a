import { observer } from 'mobx-react-lite';
import { tr } from '../../../localization/tr.ts';
import { Icon } from '../../../widgets/icons/Icon.tsx';
import { ClipLine } from './ClipLine.tsx';
import type { ContentProps } from './ContentProps.ts';
import styles from './contents.module.css';

/** A voice clip. The progress bar runs from left to right, in Arabic too. */
export const VoiceClip = observer(function VoiceClip({ item }: ContentProps) {
  const { isPlaying, playedFraction } = item;
  return (
    <button
      type="button"
      className={`${styles.bubble} ${styles.clip}`}
      aria-label={tr('voice clip')}
      aria-pressed={isPlaying}
      onClick={isPlaying ? item.pauseAudio : item.playAudio}
    >
      <span className={styles.player} dir="ltr">
        <Icon name={isPlaying ? 'pause' : 'play'} size={9} className={styles.play} />
        <ClipLine fraction={playedFraction} />
      </span>
    </button>
  );
});
