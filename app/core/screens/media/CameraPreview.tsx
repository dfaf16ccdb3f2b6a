import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { tr } from '#core/localization/tr.ts';
import { LoadingIndicator } from '#core/widgets/LoadingIndicator.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
import styles from './CameraPreview.module.css';
import type { CameraState } from './CameraState.ts';

/** What the camera sees, or why there is nothing to see. */
export const CameraPreview = observer(function CameraPreview({ state }: { state: CameraState }) {
  const { camera, failure } = state;
  const space = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    if (camera) space.current?.replaceChildren(camera.preview);
  }, [camera]);

  if (camera) return <div ref={space} className={styles.preview} />;
  if (failure === 'refused') return <EmptyListText>{tr('there is no camera permission')}</EmptyListText>;
  if (failure) return <EmptyListText>{tr('camera_not_available')}</EmptyListText>;
  return <LoadingIndicator />;
});
