import { type MouseEvent, type SyntheticEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type ReactZoomPanPinchRef, TransformComponent, TransformWrapper } from 'react-zoom-pan-pinch';
import { Picture } from '../../widgets/pictures/Picture.tsx';
import styles from './ZoomablePicture.module.css';

/** Smallest and largest zoom, relative to the natural size of the picture. */
const farthest = 0.3;
const closest = 3;
/** Zoom after a double tap, relative to the initial size on the screen. */
const close = 2.5;
/** Longest time between the two taps of a double tap, in milliseconds. */
const pair = 350;

interface Props {
  address: string;
  /** Distance from the picture currently shown: 0 for that picture, 1 for the ones next to it. */
  distance: number;
}

/** Picture that fills the available space. It can be zoomed by pinching or with a double tap. */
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
      // Keeps a picture that is smaller than the screen in the middle and prevents panning.
      centerZoomedOut
      // The library's double-tap zoom stops halfway when the finger leaves the screen. `tap` replaces it.
      doubleClick={{ disabled: true }}
      // Dragging beyond the edge of the picture scrolls to the next one.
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
