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
  /** A CSS length, as is the width. Without that it is as wide as its space. */
  height: string;
  width?: string;
  /** Pictures from the network are cut at the edges of the slide, unless they are to be seen whole. */
  fit?: 'cover' | 'contain';
  /** The dots stand under the pictures, which have something to say down there. */
  dotsBelow?: boolean;
}

/** The pictures and videos of a campaign, one at a time. */
export const ImagesVideosSlider = observer(function ImagesVideosSlider({
  height,
  width,
  fit,
  dotsBelow = false,
  ...sources
}: Props) {
  const slides = slidesOf(sources, SettingsProvider.instance.campaignDefaultImageUrl);
  const { frame, current } = useSlideShow(slides.length);
  return (
    <RoundedContainer className={styles.slider} style={{ height, width }}>
      <div ref={frame} className={clsx(styles.frame, dotsBelow && slides.length > 1 && styles.short)}>
        <ul>
          {slides.map((slide, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: One picture can come twice, and none changes its place.
            <li key={index}>{isBeside(index, current, slides.length) && <SlideView slide={slide} fit={fit} />}</li>
          ))}
        </ul>
      </div>
      <SlideDots count={slides.length} current={current} />
    </RoundedContainer>
  );
});

/** Only what shows and what can come next is fetched: a browser left to itself loads them all. */
function isBeside(index: number, current: number, count: number): boolean {
  const distance = Math.abs(index - current);
  return Math.min(distance, count - distance) <= 1;
}
