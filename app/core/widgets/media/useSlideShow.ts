import useEmblaCarousel, { type UseEmblaCarouselType } from 'embla-carousel-react';
import { useEffect, useState } from 'react';
import { isArabic } from '../../localization/language.ts';
import { useEntry } from '../../navigation/EntryContext.ts';

/** How long each slide is shown, in milliseconds. */
const pause = 4000;

/** Endless slideshow in reading direction. Stops while the user touches it or another screen covers it. */
export function useSlideShow(count: number) {
  const { isCovered } = useEntry();
  const hasSeveral = count > 1;
  const [frame, slides] = useEmblaCarousel({
    loop: true,
    direction: isArabic() ? 'rtl' : 'ltr',
    watchDrag: hasSeveral,
    duration: 35,
  });
  const [current, setCurrent] = useState(0);

  useEffect(() => {
    if (!slides) return;
    const follow = () => setCurrent(slides.selectedScrollSnap());
    slides.on('select', follow).on('reInit', follow);
    return () => void slides.off('select', follow).off('reInit', follow);
  }, [slides]);

  useEffect(() => {
    if (!slides || !hasSeveral || isCovered) return;
    let timer = 0;
    const stop = () => clearInterval(timer);
    const start = () => {
      stop();
      timer = window.setInterval(() => isNextThere(slides) && slides.scrollNext(), pause);
    };
    start();
    slides.on('pointerDown', stop).on('pointerUp', start);
    return () => {
      stop();
      slides.off('pointerDown', stop).off('pointerUp', start);
    };
  }, [slides, hasSeveral, isCovered]);

  return { frame, current };
}

/** Whether the next picture has loaded. On a slow network, the slideshow waits for it. */
function isNextThere(slides: NonNullable<UseEmblaCarouselType[1]>): boolean {
  const nodes = slides.slideNodes();
  const next = nodes[(slides.selectedScrollSnap() + 1) % nodes.length];
  return next?.querySelector('img')?.complete ?? true;
}
