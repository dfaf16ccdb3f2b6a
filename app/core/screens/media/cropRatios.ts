import { isIos } from '#platform/device.ts';
import type { Area } from '#platform/pictures.ts';

/** Aspect ratio (width:height) of the crop area. "original" is the ratio of the photo, "free" allows any ratio. */
export type CropRatio = 'original' | 'free' | `${number}:${number}`;

const iosRatios: CropRatio[] = isIos ? ['5:3', '5:4', '7:5'] : [];
export const cropRatios: CropRatio[] = ['original', '1:1', '3:2', '4:3', ...iosRatios, '16:9', 'free'];

interface Size {
  width: number;
  height: number;
}

/** Width divided by height. Undefined for "free". */
export function ratioValue(ratio: CropRatio, photo: Size): number | undefined {
  if (ratio === 'free') return undefined;
  if (ratio === 'original') return photo.width / photo.height;
  const [width = 1, height = 1] = ratio.split(':').map(Number);
  return width / height;
}

/** The largest area with this ratio, in the middle of the photo. */
export function largestArea(ratio: number, photo: Size): Area {
  const width = Math.min(1, (photo.height * ratio) / photo.width);
  const height = Math.min(1, photo.width / ratio / photo.height);
  return { x: (1 - width) / 2, y: (1 - height) / 2, width, height };
}
