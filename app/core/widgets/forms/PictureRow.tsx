import { observer } from 'mobx-react-lite';
import type { TextKey } from '../../localization/texts/keys.ts';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import { FileImage } from '../media/FileImage.tsx';
import { bindField, type FieldBinding } from './binding.ts';
import { FieldFrame, type FieldProps } from './FieldFrame.tsx';
import styles from './PictureRow.module.css';
import { RequiredStar } from './RequiredStar.tsx';
import { UploadImageWidget } from './UploadImageWidget.tsx';

interface Props<T> extends FieldBinding<T, PickedFile | undefined>, Pick<FieldProps, 'error'> {
  prompt: TextKey;
  /**
   * Lets the user pick a picture. It is called directly in the click handler, because browsers open a file picker only
   * then. If it resolves to undefined, the current picture is kept.
   */
  pickPicture: () => Promise<PickedFile | undefined>;
}

/** A field for one picture, as wide as the form. Tapping the picture replaces it. */
export const PictureRow = observer(function PictureRow<T>({ prompt, pickPicture, error, ...binding }: Props<T>) {
  const { value: picture, onChange } = bindField<T, PickedFile | undefined>(binding);
  async function choose() {
    const picked = await pickPicture();
    if (picked) onChange(picked);
  }
  return (
    <FieldFrame error={error}>
      {picture ? (
        <div className={styles.picture}>
          <button type="button" aria-label={tr(prompt)} onClick={choose}>
            <FileImage file={picture} />
          </button>
          <ButtonFrame className={styles.clear} aria-label={tr('delete')} onClick={() => onChange(undefined)}>
            <Icon name="xmark" size={16} />
          </ButtonFrame>
        </div>
      ) : (
        <UploadImageWidget onClick={choose}>
          <span>
            {tr(prompt)}
            <RequiredStar />
          </span>
        </UploadImageWidget>
      )}
    </FieldFrame>
  );
});
