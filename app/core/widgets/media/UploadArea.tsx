import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { UploadImageWidget } from '../fields/UploadImageWidget.tsx';
import styles from './UploadArea.module.css';

interface Props {
  title: string;
  /** In small letters below what can be added. */
  note?: string;
  onClick: () => unknown;
}

/** To tap for adding photos and videos. */
export const UploadArea = observer(function UploadArea({ title, note, onClick }: Props) {
  return (
    <UploadImageWidget onClick={onClick}>
      {title}
      <small className={styles.kinds}>
        {tr('building_photos_desc_1')}
        <strong>{tr('building_photos_desc_2')}</strong> {tr('and')} <strong>{tr('photos')}</strong>
      </small>
      {note && <small>{note}</small>}
    </UploadImageWidget>
  );
});
