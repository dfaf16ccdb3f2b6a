import useEmblaCarousel, { type UseEmblaCarouselType } from 'embla-carousel-react';
import { useEffect, useState } from 'react';
import { isArabic } from '../../localization/language.ts';
import { useEntry } from '../../navigation/EntryContext.ts';

/** How long each slide is shown, in milliseconds. */
const slideMs = 4000;

/** Endless slideshow in reading direction. Stops while the user touches it or another screen covers it. */
export function useSlideShow(count: number) {
  const { isCovered } = useEntry();
  const hasSeveral = count > 1;
  const [carouselRef, carousel] = useEmblaCarousel({
    loop: true,
    direction: isArabic() ? 'rtl' : 'ltr',
    watchDrag: hasSeveral,
    duration: 35,
  });
  const [current, setCurrent] = useState(0);

  useEffect(() => {
    if (!carousel) return;
    const updateCurrent = () => setCurrent(carousel.selectedScrollSnap());
    carousel.on('select', updateCurrent).on('reInit', updateCurrent);
    return () => void carousel.off('select', updateCurrent).off('reInit', updateCurrent);
  }, [carousel]);

  useEffect(() => {
    if (!carousel || !hasSeveral || isCovered) return;
    let timer = 0;
    const stop = () => clearInterval(timer);
    const start = () => {
      stop();
      timer = window.setInterval(() => isNextLoaded(carousel) && carousel.scrollNext(), slideMs);
    };
    start();
    carousel.on('pointerDown', stop).on('pointerUp', start);
    return () => {
      stop();
      carousel.off('pointerDown', stop).off('pointerUp', start);
    };
  }, [carousel, hasSeveral, isCovered]);

  return { carouselRef, current };
}

/** Whether the next picture has loaded. On a slow network, the slideshow waits for it. */
function isNextLoaded(carousel: NonNullable<UseEmblaCarouselType[1]>): boolean {
  const nodes = carousel.slideNodes();
  const next = nodes[(carousel.selectedScrollSnap() + 1) % nodes.length];
  return next?.querySelector('img')?.complete ?? true;
}
