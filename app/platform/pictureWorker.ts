// Web worker that edits one picture.

import type { Area, PictureEdit } from './pictures.ts';
import { whiteCanvas } from './whiteCanvas.ts';

/** In pixels. Phones return an empty picture for a larger canvas, without an error. */
const maxCanvasPixels = 4096 * 4096;
const wholePicture: Area = { x: 0, y: 0, width: 1, height: 1 };

addEventListener('message', ({ data }: MessageEvent<{ picture: Blob; edit: PictureEdit }>) => {
  // `reportError` triggers the worker's `onerror` on the page.
  applyEdit(data.picture, data.edit).then((edited) => postMessage(edited), reportError);
});

async function applyEdit(picture: Blob, edit: PictureEdit): Promise<Blob> {
  const { area = wholePicture, watermarkUrl, maxSide = Infinity, maxWidth = Infinity, quality } = edit;
  const photo = await createImageBitmap(picture);
  const left = Math.round(area.x * photo.width);
  const top = Math.round(area.y * photo.height);
  const width = Math.round(area.width * photo.width);
  const height = Math.round(area.height * photo.height);

  const requestedScale = Math.min(maxSide / Math.max(width, height), maxWidth / width);
  const scale = Math.min(1, Math.sqrt(maxCanvasPixels / (width * height)), requestedScale);
  const context = whiteCanvas(Math.max(1, width * scale), Math.max(1, height * scale));
  const { canvas } = context;
  context.imageSmoothingQuality = 'high';
  context.drawImage(photo, left, top, width, height, 0, 0, canvas.width, canvas.height);
  photo.close();
  if (watermarkUrl) await drawWatermark(context, watermarkUrl);
  return canvas.convertToBlob({ type: 'image/jpeg', quality });
}

async function drawWatermark(context: OffscreenCanvasRenderingContext2D, url: string): Promise<void> {
  const response = await fetch(url);
  const mark = await createImageBitmap(await response.blob());
  const [margin, maxSize] = [25, 200];
  const left = context.canvas.width - maxSize - margin;
  context.drawImage(mark, left, margin, Math.min(mark.width, maxSize), Math.min(mark.height, maxSize));
}
