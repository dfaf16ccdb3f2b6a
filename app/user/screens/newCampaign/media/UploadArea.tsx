import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { UploadImageWidget } from '#core/widgets/fields/UploadImageWidget.tsx';
import styles from './UploadArea.module.css';

/** To tap for adding photos and videos. */
export const UploadArea = observer(function UploadArea({ onClick }: { onClick: () => unknown }) {
  return (
    <UploadImageWidget onClick={onClick}>
      {tr('click_here_to_upload_files')}
      <small className={styles.kinds}>
        {tr('building_photos_desc_1')}
        <strong>{tr('building_photos_desc_2')}</strong> {tr('and')} <strong>{tr('photos')}</strong>
      </small>
      <small>{tr('campaign_upload_files_note')}</small>
    </UploadImageWidget>
  );
});
