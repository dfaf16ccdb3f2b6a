import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { SettingsProvider } from '../../services/SettingsProvider.ts';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import styles from './ImagesVideosSlider.module.css';
import { SlideDots } from './SlideDots.tsx';
import { SlideView } from './SlideView.tsx';
import { type SlideSources, slidesOf } from './slides.ts';
import { useSlideShow } from './useSlideShow.ts';

interface Props extends SlideSources {
  /** CSS lengths. The width defaults to the available space. */
  height: string;
  width?: string;
  /** How `imageUrls` are shown: 'cover' (the default) crops them to fill the slide, 'contain' shows them whole. */
  fit?: 'cover' | 'contain';
  /** Shows the dots below the pictures instead of on top of them. */
  dotsBelow?: boolean;
}

/** Slideshow of an advertisement's pictures and videos. */
export const ImagesVideosSlider = observer(function ImagesVideosSlider({
  height,
  width,
  fit,
  dotsBelow = false,
  ...sources
}: Props) {
  const slides = slidesOf(sources, SettingsProvider.instance.campaignDefaultImageUrl);
  const { carouselRef, current } = useSlideShow(slides.length);
  return (
    <RoundedContainer className={styles.slider} style={{ height, width }}>
      <div ref={carouselRef} className={clsx(styles.frame, dotsBelow && slides.length > 1 && styles.short)}>
        <ul>
          {slides.map((slide, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: pictures can repeat, and their order never changes
            <li key={index}>{isNearCurrent(index, current, slides.length) && <SlideView slide={slide} fit={fit} />}</li>
          ))}
        </ul>
      </div>
      <SlideDots count={slides.length} current={current} />
    </RoundedContainer>
  );
});

/** Whether a slide is the current one or next to it. Only these slides are rendered, to avoid loading all pictures. */
function isNearCurrent(index: number, current: number, count: number): boolean {
  const distance = Math.abs(index - current);
  return Math.min(distance, count - distance) <= 1;
}
