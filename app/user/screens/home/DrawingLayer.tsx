import { observer } from 'mobx-react-lite';
import type { AreaDrawing } from './AreaDrawing.ts';

/** Lies over the map while the finger draws on it. */
export const DrawingLayer = observer(function DrawingLayer({ drawing }: { drawing: AreaDrawing }) {
  if (drawing.state !== 'ready' && drawing.state !== 'drawing') return null;
  return <div />;
});
