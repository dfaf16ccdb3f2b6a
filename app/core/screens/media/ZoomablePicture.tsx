import { type SyntheticEvent, useLayoutEffect, useRef, useState } from 'react';
import { TransformComponent, TransformWrapper } from 'react-zoom-pan-pinch';
import { Picture } from '#core/widgets/pictures/Picture.tsx';
import styles from './ZoomablePicture.module.css';

/** How far one can go in, measured by the picture's own size. */
const closest = 3;

/** A picture as large as its space allows. Two fingers or a double tap bring it closer. */
export function ZoomablePicture({ address, isNear }: { address: string; isNear: boolean }) {
  const frame = useRef<HTMLDivElement>(null);
  const [own, setOwn] = useState({ width: 1, height: 1 });
  const [maxScale, setMaxScale] = useState(closest);

  function measure({ target }: SyntheticEvent) {
    if (target instanceof HTMLImageElement) setOwn({ width: target.naturalWidth, height: target.naturalHeight });
  }

  useLayoutEffect(() => {
    const shownWidth = frame.current?.offsetWidth ?? own.width;
    setMaxScale(Math.max(1, (closest * own.width) / shownWidth));
  }, [own]);

  return (
    <TransformWrapper
      maxScale={maxScale}
      centerOnInit
      doubleClick={{ mode: 'toggle' }}
      // A finger that draws further than the picture goes leafs to the next one.
      panning={{ releaseAtBounds: true }}
    >
      <TransformComponent wrapperClass={styles.space}>
        <div
          ref={frame}
          className={styles.picture}
          style={{ '--ratio': own.width / own.height }}
          onLoadCapture={measure}
        >
          <Picture address={address} eager={isNear} fit="contain" />
        </div>
      </TransformComponent>
    </TransformWrapper>
  );
}
