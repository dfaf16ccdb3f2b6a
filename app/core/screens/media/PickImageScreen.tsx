/*
 * Shows either the camera or the photo to confirm, depending on whether `PickImageProvider` holds
 * an image. The buttons only call the provider, and its observable fields bring the outcome back
 * to this observer component. Confirming ends in `screen.close`, which receives the finished
 * photo.
 */
import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { FileImage } from '../../widgets/media/FileImage.tsx';
import { useStateObject } from '../../widgets/useStateObject.ts';
import { CameraControls } from './CameraControls.tsx';
import { CameraPreview } from './CameraPreview.tsx';
import { PickImageProvider } from './PickImageProvider.ts';
import styles from './PickImageScreen.module.css';
import { ReviewControls } from './ReviewControls.tsx';

/** Takes a photo or picks one from the gallery, and prepares it for upload. Photos of documents get no watermark. */
export const PickImageScreen = observer(function PickImageScreen({ isDocument }: { isDocument: boolean }) {
  const screen = useEntry<PickedFile>();
  // `confirm` calls `screen.close` only after the photo is finished, so if finishing fails, the
  // screen is not closed.
  const state = useStateObject(() => new PickImageProvider(isDocument, screen.close));
  const { image, isBusy, camera } = state;

  // Retaking only clears the image, which is enough to swap these controls and the preview below
  // back to the camera.
  const controls = image ? (
    <ReviewControls confirm={state.confirm} onRetake={() => state.show(undefined)} busy={isBusy} />
  ) : (
    <CameraControls state={camera} galleryIcon="images" openGallery={() => state.choose()}>
      <ButtonFrame
        className={styles.shutter}
        aria-label={tr('take_photo')}
        busy={isBusy}
        disabled={camera.isOpening}
        onClick={state.takePhoto}
      />
    </CameraControls>
  );
  // If the browser cannot display the file, `refuse` clears the image, and the same condition
  // returns to the camera preview.
  return (
    <BaseScaffold title={tr('pick_image')} footer={controls}>
      <div className={styles.space}>
        {image ? (
          <FileImage className={clsx(styles.photo, isBusy && styles.busy)} file={image} onError={state.refuse} />
        ) : (
          <CameraPreview state={camera} />
        )}
      </div>
    </BaseScaffold>
  );
});
