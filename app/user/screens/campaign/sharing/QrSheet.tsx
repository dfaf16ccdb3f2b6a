import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { FileImage } from '#core/widgets/media/FileImage.tsx';
import { VisuallyHiddenHeading } from '#core/widgets/VisuallyHiddenHeading.tsx';
import { ActionTile } from '../frame/ActionTile.tsx';
import type { CampaignSharing } from './CampaignSharing.ts';
import styles from './QrSheet.module.css';

interface Props {
  picture: File;
  sharing: CampaignSharing;
}

/** Sheet with an advertisement's QR code, which another person can scan. Open it with `openSheet`. */
export const QrSheet = observer(function QrSheet({ picture, sharing }: Props) {
  return (
    <div className={styles.sheet}>
      <VisuallyHiddenHeading>{tr('qr_code')}</VisuallyHiddenHeading>
      <FileImage file={picture} alt={tr('qr_code')} className={styles.code} />
      <div className={styles.actions}>
        <ActionTile picture={<Icon name="copy" />} label={tr('copy_link')} onClick={sharing.copyLink} />
        <ActionTile
          picture={<Icon name="share-nodes" />}
          label={tr('share_external')}
          onClick={() => sharing.shareCode(picture)}
        />
        <ActionTile
          picture={<Icon name="download" />}
          label={tr('save_qr_as_png')}
          onClick={() => sharing.saveCode(picture)}
        />
      </div>
    </div>
  );
});
