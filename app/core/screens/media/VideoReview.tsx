/*
 * Connects a video element to a `Player` and draws its own controls for it. The buttons call the
 * player through a ref, and the player reports back through `setPlayback`, which renders the icon
 * and the progress bar again. The buttons therefore never change the playback state themselves.
 */
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { type Playback, Player } from '#platform/player.ts';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { useObjectUrl } from '../../widgets/media/useObjectUrl.ts';
import { usePausedWhenCovered } from '../../widgets/media/usePausedWhenCovered.ts';
import styles from './VideoReview.module.css';

/** Plays a video in a loop. Playback starts when the user taps the play button. */
export const VideoReview = observer(function VideoReview({ file }: { file: PickedFile }) {
  const address = useObjectUrl(file);
  const video = useRef<HTMLVideoElement>(null);
  const player = useRef<Player>(null);
  // `duration` is missing at first, so the progress bar uses 1 as its maximum and is empty at
  // position 0.
  const [{ isPlaying, position, duration }, setPlayback] = useState<Playback>({ isPlaying: false, position: 0 });

  usePausedWhenCovered(video);

  // An effect runs after the element has been mounted, so the ref is set and the cast holds. The
  // empty dependency list creates one player per mount, and the cleanup disposes of it when the
  // review closes.
  useEffect(() => {
    const newPlayer = new Player(video.current as HTMLVideoElement, setPlayback);
    player.current = newPlayer;
    return () => newPlayer.dispose();
  }, []);

  return (
    <div className={styles.review}>
      {/* biome-ignore lint/a11y/useMediaCaption: A video that the user has just recorded has no captions. */}
      <video ref={video} src={address} loop playsInline preload="auto" />
      <progress value={position} max={duration ?? 1} />
      <div className={styles.buttons}>
        <ButtonFrame
          aria-label={isPlaying ? tr('pause') : tr('play')}
          onClick={() => (isPlaying ? player.current?.pause() : player.current?.play())}
        >
          <Icon name={isPlaying ? 'pause' : 'play'} size={32} />
        </ButtonFrame>
        <ButtonFrame aria-label={tr('stop')} onClick={() => player.current?.stop()}>
          <Icon name="stop" size={32} />
        </ButtonFrame>
      </div>
    </div>
  );
});
