import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { ImagesVideosSlider } from '#core/widgets/media/ImagesVideosSlider.tsx';
import styles from './SponsorVipAdsDialog.module.css';

/** How long an advertiser's picture is there before it can be closed, in milliseconds. */
const shownFor = 6000;

interface Props {
  vipImageUrls: string[];
  /** Called before the dialog closes. */
  onClose: () => void;
}

/** What stands in the dialog of the paid advertisements. */
export const SponsorVipAdsDialog = observer(function SponsorVipAdsDialog({ vipImageUrls, onClose }: Props) {
  const dialog = useEntry();
  const [canClose, setCanClose] = useState(false);

  useEffect(() => {
    const timer = setTimeout(() => setCanClose(true), shownFor);
    return () => clearTimeout(timer);
  }, []);

  function close() {
    onClose();
    dialog.close();
  }

  return (
    <div className={styles.ads}>
      <ImagesVideosSlider height="70cqh" width="80cqw" fillImages imageUrls={vipImageUrls} />
      {canClose && (
        <ButtonFrame className={styles.close} aria-label={tr('close')} onClick={close}>
          <Icon name="xmark" size={16} color="hint" />
        </ButtonFrame>
      )}
    </div>
  );
});
