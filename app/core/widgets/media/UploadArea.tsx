import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { tr } from '../../localization/tr.ts';
import { UploadImageWidget } from '../forms/UploadImageWidget.tsx';
import styles from './UploadArea.module.css';

interface Props {
  title: ReactNode;
  /** Hides the text "You can upload videos and photos". Set this if videos cannot be added. */
  isForPhotos?: boolean;
  /** Small print below the other texts. */
  note?: string;
  onClick: () => unknown;
}

/** Area that users tap to add photos and videos. */
export const UploadArea = observer(function UploadArea({ title, isForPhotos = false, note, onClick }: Props) {
  return (
    <UploadImageWidget onClick={onClick}>
      {title}
      {!isForPhotos && (
        <small className={styles.kinds}>
          {tr('building_photos_desc_1')}
          <strong>{tr('building_photos_desc_2')}</strong>
          {tr('and')}
          <strong>{tr('photos')}</strong>
        </small>
      )}
      {note && <small>{note}</small>}
    </UploadImageWidget>
  );
});
