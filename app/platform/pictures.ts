// Work on photos, beside the page: it goes on answering taps.

/** A part of a picture, each number as a share of its width or height. */
export interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface PictureEdit {
  /** What is kept; without it, everything. */
  area?: Area;
  /** The address of a mark to stamp into the upper right corner. */
  mark?: string;
  /** In pixels. A larger picture is drawn smaller. */
  longestSide?: number;
  width?: number;
  /** Of the JPEG, from 0 to 1. */
  quality: number;
}

let latest: Promise<unknown> = Promise.resolve();

/**
 * Gives a new JPEG picture, upright, and white where the other was transparent. Fails for what this browser cannot show
 * as a picture. One is worked on at a time, and its memory is free before the next begins: phones have little.
 */
export function editPicture(picture: Blob, edit: PictureEdit): Promise<Blob> {
  const edited = latest.then(() => workOn(picture, edit));
  latest = edited.catch(() => {});
  return edited;
}

function workOn(picture: Blob, edit: PictureEdit): Promise<Blob> {
  const worker = new Worker(new URL('./pictureWorker.ts', import.meta.url), { type: 'module' });
  return new Promise<Blob>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data);
    worker.onerror = ({ message }) => reject(new Error(message || 'The picture could not be worked on.'));
    worker.postMessage({ picture, edit });
  }).finally(() => worker.terminate());
}
