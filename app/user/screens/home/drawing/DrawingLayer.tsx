import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import type { PointerEvent } from 'react';
import type { AreaDrawing } from './AreaDrawing.ts';
import styles from './DrawingLayer.module.css';
import type { StrokePoint } from './strokes.ts';

/** Covers the map while the user draws. Shows the line itself, because the map would draw it with a delay. */
export const DrawingLayer = observer(function DrawingLayer({ drawing }: { drawing: AreaDrawing }) {
  const { state } = drawing;
  if (state === 'off') return null;
  const line = drawing.stroke.map(({ x, y }) => `${x},${y}`).join(' ');

  function start(event: PointerEvent) {
    if (state !== 'ready' || event.button !== 0) return;
    event.currentTarget.setPointerCapture(event.pointerId);
    drawing.startStroke(pointInLayer(event.currentTarget, event));
  }

  /** Ignores all fingers except the one that has started the stroke. */
  const forCapturedPointer = (handle: (event: PointerEvent) => void) => (event: PointerEvent) => {
    if (event.currentTarget.hasPointerCapture(event.pointerId)) handle(event);
  };

  return (
    <svg
      className={clsx(styles.layer, state === 'closed' && styles.closed)}
      aria-hidden
      onPointerDown={start}
      onPointerMove={forCapturedPointer((event) => drawing.continueStroke(pointsSinceLastEvent(event)))}
      onPointerUp={forCapturedPointer(drawing.endHandDrawing)}
      onPointerCancel={forCapturedPointer(drawing.cancelStroke)}
    >
      <polyline className={styles.edge} points={line} />
      <polyline points={line} />
    </svg>
  );
});

/** Returns all positions of the finger since the last event. Browsers may combine several positions into one event. */
function pointsSinceLastEvent({ currentTarget, nativeEvent }: PointerEvent): StrokePoint[] {
  const coalesced = nativeEvent.getCoalescedEvents?.() ?? [];
  return (coalesced.length > 0 ? coalesced : [nativeEvent]).map((event) => pointInLayer(currentTarget, event));
}

function pointInLayer(layer: Element, { clientX, clientY }: { clientX: number; clientY: number }): StrokePoint {
  const { left, top } = layer.getBoundingClientRect();
  return { x: clientX - left, y: clientY - top };
}
