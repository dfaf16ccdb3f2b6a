import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { tr } from '../../localization/tr.ts';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { LoadingIndicator } from '../../widgets/LoadingIndicator.tsx';
import styles from './CameraPreview.module.css';
import type { CameraState } from './CameraState.ts';

/** Live camera picture, or a message saying why the camera is not available. */
export const CameraPreview = observer(function CameraPreview({ state }: { state: CameraState }) {
  const { camera, failure } = state;
  const container = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    if (container.current) camera?.showIn(container.current);
  }, [camera]);

  if (camera) return <div ref={container} className={styles.preview} />;
  if (!failure) return <LoadingIndicator />;
  return (
    <div className={styles.failure}>
      <Icon name="services/photography" size={72} color="hint" />
      {failure === 'refused' && <strong>{tr('there is no camera permission')}</strong>}
      <p>{failure === 'refused' ? tr('please open permission for camera') : tr('camera_not_available')}</p>
    </div>
  );
});
