import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { ImagesVideosSlider } from '#core/widgets/media/ImagesVideosSlider.tsx';
import styles from './CampaignMedia.module.css';

export type Media = Pick<Campaign, 'imagesURLs' | 'videoURLs' | 'isDefaultImage' | 'pickedFiles'>;

interface Props {
  /** If there are no pictures or videos, a default picture is shown. */
  media: Media;
  /** Called on a tap anywhere on the pictures. If absent, users can swipe through the pictures and tap to open one. */
  onClick?: () => void;
}

/** Automatic slideshow of an advertisement's pictures and videos. */
export const CampaignMedia = observer(function CampaignMedia({ media, onClick }: Props) {
  const { imagesURLs = [], videoURLs = [], pickedFiles } = media;
  return (
    <>
      {/* Lies behind the pictures, which ignore taps. Only the retry buttons of failed pictures can be tapped. */}
      {onClick && (
        <button type="button" className={styles.all} aria-label={tr('photos_and_videos')} onClick={onClick} />
      )}
      <div className={clsx(styles.slides, onClick && styles.covered)}>
        <ImagesVideosSlider height="100%" imageUrls={imagesURLs} movieUrls={videoURLs} localFiles={pickedFiles} />
      </div>
    </>
  );
});
