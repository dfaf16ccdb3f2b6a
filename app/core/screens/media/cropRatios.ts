import { isIos } from '#platform/device.ts';
import type { Area } from '#platform/pictures.ts';

/** Width to height of the part that is kept. "original" is the photo's own; "free" is any. */
export type CropRatio = 'original' | 'free' | `${number}:${number}`;

/** An iPhone offers some more. */
const onlyOnIos: CropRatio[] = isIos ? ['5:3', '5:4', '7:5'] : [];
export const cropRatios: CropRatio[] = ['original', '1:1', '3:2', '4:3', ...onlyOnIos, '16:9', 'free'];

interface Size {
  width: number;
  height: number;
}

/** Absent for "free". */
export function ratioValue(ratio: CropRatio, photo: Size): number | undefined {
  if (ratio === 'free') return undefined;
  if (ratio === 'original') return photo.width / photo.height;
  const [width = 1, height = 1] = ratio.split(':').map(Number);
  return width / height;
}

/** From the middle of the photo, as much as the ratio allows. */
export function largestArea(ratio: number, photo: Size): Area {
  const width = Math.min(1, (photo.height * ratio) / photo.width);
  const height = Math.min(1, photo.width / ratio / photo.height);
  return { x: (1 - width) / 2, y: (1 - height) / 2, width, height };
}
