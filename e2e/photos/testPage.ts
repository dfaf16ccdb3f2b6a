// A page without a user interface that measures how the app edits photos.

import { ImageProcessing } from '#core/screens/media/ImageProcessing.ts';

const times = 9;

/** Creates a photo with the size of a phone's and about as much detail as a house. */
async function takePhoto(): Promise<File> {
  const canvas = new OffscreenCanvas(4000, 3000);
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
  for (let shape = 0; shape < 20_000; shape++) {
    context.fillStyle = `hsl(${shape % 360} 40% ${30 + (shape % 50)}%)`;
    context.fillRect((shape * 7919) % 4000, (shape * 104_729) % 3000, 20 + (shape % 90), 20 + (shape % 70));
  }
  return new File([await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.95 })], 'photo.jpg');
}

async function decodeAndEncode(photo: File): Promise<void> {
  const picture = await createImageBitmap(photo);
  const canvas = new OffscreenCanvas(picture.width, picture.height);
  canvas.getContext('2d')?.drawImage(picture, 0, 0);
  await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 });
}

async function cost(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

const median = (costs: number[]) => costs.sort((a, b) => a - b)[Math.floor(costs.length / 2)] ?? 0;

/**
 * Returns median durations in milliseconds, of editing a photo and of only decoding and encoding it, and the longest
 * time for which the page was blocked while editing.
 */
export async function measure() {
  const photo = await takePhoto();
  const bare: number[] = [];
  const marked: number[] = [];
  let longestStop = 0;
  for (let time = 0; time < times; time++) {
    bare.push(await cost(() => decodeAndEncode(photo)));
    let last = performance.now();
    const watch = setInterval(() => {
      longestStop = Math.max(longestStop, performance.now() - last);
      last = performance.now();
    }, 4);
    marked.push(await cost(() => ImageProcessing.instance.finish(photo)));
    clearInterval(watch);
  }
  return { bare: median(bare), marked: median(marked), longestStop };
}

Object.assign(window, { measure });
