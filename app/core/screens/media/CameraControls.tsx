import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import type { IconName } from '../../widgets/icons/icons.ts';
import styles from './CameraControls.module.css';
import type { CameraState } from './CameraState.ts';

interface Props {
  state: CameraState;
  galleryIcon: IconName;
  /** Absent while a video is being recorded. */
  openGallery?: () => void;
  /** The shutter or record button. */
  children: ReactNode;
}

/** Footer below the camera preview: gallery button, shutter button and flash toggle. */
export const CameraControls = observer(function CameraControls({ state, galleryIcon, openGallery, children }: Props) {
  const { flash, camera } = state;
  return (
    <footer className={styles.panel}>
      <ButtonFrame aria-label={tr('gallery_selection')} onClick={openGallery && (() => openGallery())}>
        <Icon name={galleryIcon} size={30} />
      </ButtonFrame>
      {children}
      <ButtonFrame aria-label={tr(`flash_${flash}`)} disabled={!camera?.hasFlash} onClick={state.switchFlashState}>
        <Icon name={`states/flash-${flash}`} size={30} />
      </ButtonFrame>
    </footer>
  );
});
