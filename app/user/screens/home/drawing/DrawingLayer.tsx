import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import type { PointerEvent } from 'react';
import type { AreaDrawing } from './AreaDrawing.ts';
import styles from './DrawingLayer.module.css';
import type { StrokePoint } from './strokes.ts';

/** Lies over the map while a finger draws on it. The line follows the finger here, sooner than the map could draw it. */
export const DrawingLayer = observer(function DrawingLayer({ drawing }: { drawing: AreaDrawing }) {
  const { state } = drawing;
  if (state === 'off') return null;
  const line = drawing.stroke.map(({ x, y }) => `${x},${y}`).join(' ');

  function start(event: PointerEvent) {
    if (state !== 'ready' || event.button !== 0) return;
    event.currentTarget.setPointerCapture(event.pointerId);
    drawing.startStroke(pointIn(event.currentTarget, event));
  }

  /** Other fingers do nothing. */
  const ofTheFinger = (act: (event: PointerEvent) => void) => (event: PointerEvent) => {
    if (event.currentTarget.hasPointerCapture(event.pointerId)) act(event);
  };

  return (
    <svg
      className={clsx(styles.layer, state === 'closed' && styles.closed)}
      aria-hidden
      onPointerDown={start}
      onPointerMove={ofTheFinger((event) => drawing.continueStroke(pointsOf(event)))}
      onPointerUp={ofTheFinger(drawing.endHandDrawing)}
      onPointerCancel={ofTheFinger(drawing.dropStroke)}
    >
      <polyline className={styles.edge} points={line} />
      <polyline points={line} />
    </svg>
  );
});

/** All places of the finger since the last event, of which a busy browser gives but one for each frame. */
function pointsOf({ currentTarget, nativeEvent }: PointerEvent): StrokePoint[] {
  const gathered = nativeEvent.getCoalescedEvents?.() ?? [];
  return (gathered.length > 0 ? gathered : [nativeEvent]).map((event) => pointIn(currentTarget, event));
}

function pointIn(layer: Element, { clientX, clientY }: { clientX: number; clientY: number }): StrokePoint {
  const { left, top } = layer.getBoundingClientRect();
  return { x: clientX - left, y: clientY - top };
}
