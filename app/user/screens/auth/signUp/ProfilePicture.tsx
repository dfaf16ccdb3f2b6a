import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { pickImage } from '#core/screens/media/mediaScreens.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { FileImage } from '#core/widgets/media/FileImage.tsx';
import styles from './ProfilePicture.module.css';

interface Props {
  image: PickedFile | undefined;
  onChange: (image: PickedFile | undefined) => void;
}

/** A tap takes or chooses the picture, another one takes it away. */
export const ProfilePicture = observer(function ProfilePicture({ image, onChange }: Props) {
  async function pick() {
    const picked = await pickImage();
    if (picked) onChange(picked);
  }

  return (
    <div className={styles.picture}>
      <div className={styles.frame}>
        <button type="button" className={styles.pick} onClick={pick} aria-label={tr('sign_up_profile_picture')}>
          {image ? <FileImage file={image} /> : <Icon name="user" size={34} color="disabled" />}
        </button>
        {image && (
          <button type="button" className={styles.clear} onClick={() => onChange(undefined)} aria-label={tr('delete')}>
            <Icon name="xmark" size={12} />
          </button>
        )}
      </div>
      {tr('sign_up_profile_picture')}
    </div>
  );
});
