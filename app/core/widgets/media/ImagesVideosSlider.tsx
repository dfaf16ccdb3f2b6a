import { observer } from 'mobx-react-lite';
import { SettingsProvider } from '../../services/SettingsProvider.ts';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import styles from './ImagesVideosSlider.module.css';
import { SlideDots } from './SlideDots.tsx';
import { SlideView } from './SlideView.tsx';
import { type SlideSources, slidesOf } from './slides.ts';
import { useSlideShow } from './useSlideShow.ts';

interface Props extends SlideSources {
  /** A CSS length, as is the width. Without that it is as wide as its space. */
  height: string;
  width?: string;
  /**
   * Pictures from the network are stretched over the whole slide, so that nothing of them is cut off. Otherwise they keep
   * their shape and are as wide as the slide.
   */
  fillImages?: boolean;
  /** The files are stills of videos, and marked as such. */
  localFilesAreVideoThumbnails?: boolean;
}

/** The pictures and videos of a campaign, one at a time. */
export const ImagesVideosSlider = observer(function ImagesVideosSlider({
  height,
  width,
  fillImages = false,
  localFilesAreVideoThumbnails = false,
  ...sources
}: Props) {
  const slides = slidesOf(sources, SettingsProvider.instance.campaignDefaultImageUrl);
  const { frame, current } = useSlideShow(slides.length);
  return (
    <RoundedContainer className={styles.slider} style={{ height, width }}>
      <div ref={frame} className={styles.frame}>
        <ul>
          {slides.map((slide, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: One picture can come twice, and none changes its place.
            <li key={index}>
              <SlideView
                slide={slide}
                fillImages={fillImages}
                filesAreVideoStills={localFilesAreVideoThumbnails}
                isNext={index === (current + 1) % slides.length}
              />
            </li>
          ))}
        </ul>
      </div>
      <SlideDots count={slides.length} current={current} />
    </RoundedContainer>
  );
});
