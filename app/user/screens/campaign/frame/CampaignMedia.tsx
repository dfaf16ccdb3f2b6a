import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { ImagesVideosSlider } from '#core/widgets/media/ImagesVideosSlider.tsx';
import styles from './CampaignMedia.module.css';

/** So that the default picture stands in where there are no others. */
const none: [] = [];

interface Props {
  campaign: Campaign;
  /** A tap anywhere on the pictures. */
  onClick: () => void;
}

/** The pictures and videos of a campaign, which change by themselves. */
export const CampaignMedia = observer(function CampaignMedia({ campaign, onClick }: Props) {
  const { imagesURLs = [], videoURLs = [], isDefaultImage } = campaign;
  return (
    <>
      <div className={styles.slides}>
        <ImagesVideosSlider
          height="100%"
          fit={isDefaultImage ? 'contain' : 'cover'}
          imageUrls={imagesURLs}
          movieUrls={videoURLs}
          localFiles={none}
        />
      </div>
      <button type="button" className={styles.all} aria-label={tr('photos_and_videos')} onClick={onClick} />
    </>
  );
});
