import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { CameraPreview } from '#core/screens/media/CameraPreview.tsx';
import type { CameraState } from '#core/screens/media/CameraState.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { TopBackButton } from '#core/widgets/buttons/TopBackButton.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { Scanner } from './Scanner.ts';
import styles from './ScanView.module.css';

/**
 * Closes with the first QR code of an advertisement that the camera detects. If there is no usable camera, shows a
 * message and closes without a result.
 */
export const ScanView = observer(function ScanView() {
  const screen = useEntry<string>();
  const scanner = useStateObject(
    () =>
      new Scanner({
        found: screen.close,
        failed: (reason) => {
          screen.close();
          showCameraError(reason);
        },
      }),
  );
  return (
    <div className={styles.screen}>
      <CameraPreview state={scanner.camera} />
      <div className={styles.frame} />
      <TopBackButton onClick={screen.goBack} />
      <p>{tr('qr_help_message')}</p>
    </div>
  );
});

const showCameraError = (reason: CameraState['failure']) =>
  FeedbackService.instance.showMessage({
    header: <Icon name="ban" color="title" />,
    title: tr('there is no camera permission'),
    desc: reason === 'refused' && tr('please open permission for camera'),
  });
