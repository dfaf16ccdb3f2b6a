// Edits photos in a worker, so that the page stays responsive.

/** Part of a picture. Each number is a fraction of the picture's width or height. */
export interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface PictureEdit {
  /** The part to keep; by default the whole picture. */
  area?: Area;
  /** Address of a watermark for the upper right corner. */
  watermarkUrl?: string;
  /** In pixels. Larger pictures are scaled down. */
  maxSide?: number;
  maxWidth?: number;
  /** JPEG quality, from 0 to 1. */
  quality: number;
}

let latestEdit: Promise<unknown> = Promise.resolve();

/**
 * Returns an upright JPEG in which transparent parts are white. Fails if the browser cannot decode the picture.
 * Pictures are edited one at a time, because phones have little memory.
 */
export function editPicture(picture: Blob, edit: PictureEdit): Promise<Blob> {
  const edited = latestEdit.then(() => editInWorker(picture, edit));
  latestEdit = edited.catch(() => {});
  return edited;
}

function editInWorker(picture: Blob, edit: PictureEdit): Promise<Blob> {
  const worker = new Worker(new URL('./pictureWorker.ts', import.meta.url), { type: 'module' });
  return new Promise<Blob>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data);
    worker.onerror = ({ message }) => reject(new Error(message || 'The picture could not be edited.'));
    worker.postMessage({ picture, edit });
  }).finally(() => worker.terminate());
}
