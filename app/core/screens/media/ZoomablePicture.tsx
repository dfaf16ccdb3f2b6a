import { type MouseEvent, type SyntheticEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type ReactZoomPanPinchRef, TransformComponent, TransformWrapper } from 'react-zoom-pan-pinch';
import { Picture } from '../../widgets/pictures/Picture.tsx';
import styles from './ZoomablePicture.module.css';

/** How far one can go out and in, measured by the picture's own size. */
const farthest = 0.3;
const closest = 3;
/** How far a double tap goes in, measured by how the picture first stands there. */
const close = 2.5;
/** Between the taps of a pair, in milliseconds. */
const pair = 350;

interface Props {
  address: string;
  /** How many pictures lie between it and the one that shows, with itself. */
  distance: number;
}

/** A picture as large as its space allows. Two fingers or a double tap bring it closer. */
export function ZoomablePicture({ address, distance }: Props) {
  const frame = useRef<HTMLDivElement>(null);
  const view = useRef<ReactZoomPanPinchRef>(null);
  const lastTap = useRef(Number.NEGATIVE_INFINITY);
  const [own, setOwn] = useState({ width: 1, height: 1 });
  const [scales, setScales] = useState({ minScale: 1, maxScale: closest });

  function measure({ target }: SyntheticEvent) {
    if (target instanceof HTMLImageElement) setOwn({ width: target.naturalWidth, height: target.naturalHeight });
  }

  useLayoutEffect(() => {
    const shownWidth = frame.current?.offsetWidth ?? own.width;
    const ownScale = own.width / shownWidth;
    setScales({ minScale: Math.min(1, farthest * ownScale), maxScale: Math.max(1, closest * ownScale) });
  }, [own]);

  const isAway = distance > 0;
  useEffect(() => {
    if (isAway) void view.current?.centerView(1, 0);
  }, [isAway]);

  function tap({ timeStamp, clientX, clientY }: MouseEvent) {
    const isSecond = timeStamp - lastTap.current < pair;
    lastTap.current = isSecond ? Number.NEGATIVE_INFINITY : timeStamp;
    if (!isSecond || !view.current) return;
    const { state, centerView, zoomToPoint } = view.current;
    if (state.scale > 1) void centerView(1);
    else void zoomToPoint(Math.min(close, scales.maxScale), clientX, clientY);
  }

  return (
    <TransformWrapper
      ref={view}
      {...scales}
      centerOnInit
      // What is smaller than the screen stands in its middle and cannot be moved.
      centerZoomedOut
      // Its own double tap ends halfway when the finger leaves the screen.
      doubleClick={{ disabled: true }}
      // A finger that draws further than the picture goes leafs to the next one.
      panning={{ releaseAtBounds: true }}
    >
      <TransformComponent wrapperClass={styles.space} wrapperProps={{ onClick: tap, dir: 'ltr' }}>
        <div
          ref={frame}
          className={styles.picture}
          style={{ '--ratio': own.width / own.height }}
          onLoadCapture={measure}
        >
          <Picture address={address} eager={distance <= 1} fit="contain" />
        </div>
      </TransformComponent>
    </TransformWrapper>
  );
}
