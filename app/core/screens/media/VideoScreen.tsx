/*
 * Shows the video at `index` and follows its loading through three states. The element's own
 * events move it from loading to ready or failed, and the retry button moves it from failed back
 * to loading.
 */
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { LoadingIndicator } from '../../widgets/LoadingIndicator.tsx';
import { usePausedWhenCovered } from '../../widgets/media/usePausedWhenCovered.ts';
import { MediaRetryButton } from '../../widgets/pictures/MediaRetryButton.tsx';
import styles from './VideoScreen.module.css';
import { Viewer } from './Viewer.tsx';

/** Full-screen video with the browser's native controls. The user starts the playback. */
export const VideoScreen = observer(function VideoScreen({ urls, index }: { urls: string[]; index: number }) {
  const video = useRef<HTMLVideoElement>(null);
  usePausedWhenCovered(video);
  const [state, setState] = useState<'loading' | 'ready' | 'failed'>('loading');

  // The video must be rendered while loading, because its events end that state. A failure removes
  // the element, so retrying mounts a new one that requests the file again. The time fragment
  // starts just after zero, which makes browsers draw a frame before playback.
  return (
    <Viewer title={tr('video')}>
      {state === 'failed' ? (
        <MediaRetryButton onClick={() => setState('loading')} />
      ) : (
        <>
          {state === 'loading' && <LoadingIndicator />}
          {/* biome-ignore lint/a11y/useMediaCaption: Videos uploaded by users have no captions. */}
          <video
            ref={video}
            className={styles.video}
            src={`${urls[index]}#t=0.001`}
            controls
            playsInline
            preload="metadata"
            onLoadedData={() => setState('ready')}
            onError={() => setState('failed')}
          />
        </>
      )}
    </Viewer>
  );
});
