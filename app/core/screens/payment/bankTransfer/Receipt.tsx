import { observer } from 'mobx-react-lite';
import { tr } from '../../../localization/tr.ts';
import type { PickedFile } from '../../../models/PickedFile.ts';
import { ButtonFrame } from '../../../widgets/buttons/ButtonFrame.tsx';
import { UploadImageWidget } from '../../../widgets/forms/UploadImageWidget.tsx';
import { Icon } from '../../../widgets/icons/Icon.tsx';
import { FileImage } from '../../../widgets/media/FileImage.tsx';
import { pickImage } from '../../media/mediaScreens.tsx';
import styles from './TransferInfoScreen.module.css';

interface Props {
  file: PickedFile | undefined;
  onChange: (file: PickedFile | undefined) => void;
}

/** A photo of what the bank has printed. */
export const Receipt = observer(function Receipt({ file, onChange }: Props) {
  async function pick() {
    const picked = await pickImage({ isPaper: true });
    if (picked) onChange(picked);
  }

  if (!file) return <UploadImageWidget onClick={pick}>{tr('upload_image_msg')}</UploadImageWidget>;
  return (
    <div className={styles.receipt}>
      <button type="button" aria-label={tr('upload_image_msg')} onClick={pick}>
        <FileImage file={file} />
      </button>
      <ButtonFrame className={styles.clear} aria-label={tr('delete')} onClick={() => onChange(undefined)}>
        <Icon name="xmark" size={16} />
      </ButtonFrame>
    </div>
  );
});
