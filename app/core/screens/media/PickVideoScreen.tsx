/*
 * Switches between a recording view and a review view, depending on whether `PickVideoProvider`
 * holds a video. One button both starts and stops a recording, and the provider's `seconds` drives
 * the clock and the button's icon and label. A finished recording or a picked file sets `video`,
 * and confirming passes that same file to `screen.close`.
 */
import { observer } from 'mobx-react-lite';
import { getTimeFromDuration } from '../../localization/getTimeFromDuration.ts';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { useStateObject } from '../../widgets/useStateObject.ts';
import { CameraControls } from './CameraControls.tsx';
import { CameraPreview } from './CameraPreview.tsx';
import { PickVideoProvider } from './PickVideoProvider.ts';
import styles from './PickVideoScreen.module.css';
import { ReviewControls } from './ReviewControls.tsx';
import { VideoReview } from './VideoReview.tsx';

/** Records a short video or picks one from the gallery. The result is the unprocessed file. */
export const PickVideoScreen = observer(function PickVideoScreen() {
  const screen = useEntry<PickedFile>();
  const state = useStateObject(() => new PickVideoProvider());
  const { video, camera, isRecording } = state;

  // The video is checked before the recording state because the provider sets `video` shortly
  // before it resets `seconds`, so both can be set for a moment. This early return must stay below
  // the hooks, which have to run in the same order on each render.
  if (video)
    return (
      <BaseScaffold
        title={tr('pick_video')}
        footer={
          <ReviewControls
            className={styles.review}
            confirm={() => screen.close(video)}
            onRetake={() => state.show(undefined)}
          />
        }
      >
        <VideoReview file={video} />
      </BaseScaffold>
    );
  // During a recording, no gallery callback is passed, so that picking a file cannot compete with
  // the recording for `video`. The clock shows zero until `seconds` is set.
  return (
    <BaseScaffold
      title={tr('pick_video')}
      footer={
        <CameraControls state={camera} galleryIcon="photo-film" openGallery={isRecording ? undefined : state.choose}>
          <div className={styles.recorder}>
            <time dir="ltr">{getTimeFromDuration(state.seconds ?? 0)}</time>
            <ButtonFrame
              aria-label={isRecording ? tr('stop_recording') : tr('start_recording')}
              disabled={camera.isOpening}
              onClick={state.startOrStop}
            >
              <Icon name={isRecording ? 'stop' : 'circle'} size={30} color={isRecording ? 'title' : 'danger'} />
            </ButtonFrame>
          </div>
        </CameraControls>
      }
    >
      <div className={styles.space}>
        <CameraPreview state={camera} />
      </div>
    </BaseScaffold>
  );
});
