import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { showImages, showVideo } from '#core/screens/media/mediaScreens.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { CardButton } from '#core/widgets/frames/CardButton.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { VideoMark } from '#core/widgets/media/VideoMark.tsx';
import { Picture } from '#core/widgets/pictures/Picture.tsx';
import styles from './CampaignImagesListScreen.module.css';

type Media = Pick<Campaign, 'imagesURLs' | 'videoURLs'>;

export const openImagesList = (media: Media) => navigateTo(<CampaignImagesListScreen media={media} />);

/** Scrollable list of an advertisement's pictures and videos. A tap opens one in full size. */
const CampaignImagesListScreen = observer(function CampaignImagesListScreen({ media }: { media: Media }) {
  const { imagesURLs = [], videoURLs = [] } = media;
  return (
    <BaseScaffold title={tr('photos_and_videos')}>
      <ul className={styles.list}>
        {imagesURLs.map((url, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: A picture can occur twice, and the order never changes.
          <RoundedContainer key={index} className={styles.card}>
            <Picture url={url} />
            <CardButton
              className={styles.open}
              aria-label={`${tr('image')} ${index + 1}`}
              onClick={() => showImages(imagesURLs, index)}
            />
          </RoundedContainer>
        ))}
        {videoURLs.map((url, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: A video can occur twice, and the order never changes.
          <RoundedContainer key={index} className={styles.card}>
            <Picture url={url} video />
            <VideoMark />
            <CardButton
              className={styles.open}
              aria-label={`${tr('video')} ${index + 1}`}
              onClick={() => showVideo(videoURLs, index)}
            />
          </RoundedContainer>
        ))}
      </ul>
    </BaseScaffold>
  );
});
