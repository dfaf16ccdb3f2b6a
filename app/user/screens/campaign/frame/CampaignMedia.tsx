import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { ImagesVideosSlider } from '#core/widgets/media/ImagesVideosSlider.tsx';
import styles from './CampaignMedia.module.css';

export type Media = Pick<Campaign, 'imagesURLs' | 'videoURLs' | 'isDefaultImage' | 'pickedFiles'>;

interface Props {
  /** Without any, the default picture stands in. */
  media: Media;
  /** A tap anywhere on the pictures. Without it a swipe turns them, and a tap opens the one that shows. */
  onClick?: () => void;
}

/** The pictures and videos of a campaign, which change by themselves. */
export const CampaignMedia = observer(function CampaignMedia({ media, onClick }: Props) {
  const { imagesURLs = [], videoURLs = [], pickedFiles } = media;
  return (
    <>
      {/* Below the pictures, which let its taps through, but for those to load one again. */}
      {onClick && (
        <button type="button" className={styles.all} aria-label={tr('photos_and_videos')} onClick={onClick} />
      )}
      <div className={clsx(styles.slides, onClick && styles.covered)}>
        <ImagesVideosSlider height="100%" imageUrls={imagesURLs} movieUrls={videoURLs} localFiles={pickedFiles} />
      </div>
    </>
  );
});
