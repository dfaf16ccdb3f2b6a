import { type MouseEvent, type SyntheticEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type ReactZoomPanPinchRef, TransformComponent, TransformWrapper } from 'react-zoom-pan-pinch';
import { Picture } from '../../widgets/pictures/Picture.tsx';
import styles from './ZoomablePicture.module.css';

/** Smallest and largest zoom, relative to the natural size of the picture. */
const minZoom = 0.3;
const maxZoom = 3;
/** Zoom after a double tap, relative to the initial size on the screen. */
const doubleTapZoom = 2.5;
/** Maximum time between the two taps of a double tap, in milliseconds. */
const maxDoubleTapMs = 350;

interface Props {
  url: string;
  /** How many pictures this one is away from the visible picture: 0 for the visible one, 1 for its neighbours. */
  pagesAway: number;
}

/** Picture that fills the available space. It can be zoomed by pinching or with a double tap. */
export function ZoomablePicture({ url, pagesAway }: Props) {
  const frame = useRef<HTMLDivElement>(null);
  const view = useRef<ReactZoomPanPinchRef>(null);
  const lastTap = useRef(Number.NEGATIVE_INFINITY);
  const [naturalSize, setNaturalSize] = useState({ width: 1, height: 1 });
  const [scales, setScales] = useState({ minScale: 1, maxScale: maxZoom });

  function measure({ target }: SyntheticEvent) {
    if (target instanceof HTMLImageElement)
      setNaturalSize({ width: target.naturalWidth, height: target.naturalHeight });
  }

  useLayoutEffect(() => {
    const shownWidth = frame.current?.offsetWidth ?? naturalSize.width;
    const naturalScale = naturalSize.width / shownWidth;
    setScales({ minScale: Math.min(1, minZoom * naturalScale), maxScale: Math.max(1, maxZoom * naturalScale) });
  }, [naturalSize]);

  const isOffScreen = pagesAway > 0;
  useEffect(() => {
    if (isOffScreen) void view.current?.centerView(1, 0);
  }, [isOffScreen]);

  function onTap({ timeStamp, clientX, clientY }: MouseEvent) {
    const isDoubleTap = timeStamp - lastTap.current < maxDoubleTapMs;
    lastTap.current = isDoubleTap ? Number.NEGATIVE_INFINITY : timeStamp;
    if (!isDoubleTap || !view.current) return;
    const { state, centerView, zoomToPoint } = view.current;
    if (state.scale > 1) void centerView(1);
    else void zoomToPoint(Math.min(doubleTapZoom, scales.maxScale), clientX, clientY);
  }

  return (
    <TransformWrapper
      ref={view}
      {...scales}
      centerOnInit
      // Centres the picture while it is smaller than the screen, and prevents panning it.
      centerZoomedOut
      // The library's double-tap zoom stops halfway when the finger leaves the screen. `onTap` replaces it.
      doubleClick={{ disabled: true }}
      // Dragging beyond the edge of the picture scrolls to the next one.
      panning={{ releaseAtBounds: true }}
    >
      <TransformComponent wrapperClass={styles.space} wrapperProps={{ onClick: onTap, dir: 'ltr' }}>
        <div
          ref={frame}
          className={styles.picture}
          style={{ '--ratio': naturalSize.width / naturalSize.height }}
          onLoadCapture={measure}
        >
          <Picture url={url} eager={pagesAway <= 1} fit="contain" />
        </div>
      </TransformComponent>
    </TransformWrapper>
  );
}
