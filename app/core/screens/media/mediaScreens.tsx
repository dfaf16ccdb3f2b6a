// Opens the screens for picking, editing and viewing pictures and videos. The code of each screen is loaded
// when it is first opened.

import type { PickedFile } from '../../models/PickedFile.ts';
import { lazyScreen } from '../../navigation/lazyScreen.tsx';
import { navigateTo } from '../../navigation/navigation.ts';

const PickImageScreen = lazyScreen(() => import('./PickImageScreen.tsx').then((file) => file.PickImageScreen));
const PickVideoScreen = lazyScreen(() => import('./PickVideoScreen.tsx').then((file) => file.PickVideoScreen));
const MultiImagesEditScreen = lazyScreen(() =>
  import('./MultiImagesEditScreen.tsx').then((file) => file.MultiImagesEditScreen),
);
const ImageScreen = lazyScreen(() => import('./ImageScreen.tsx').then((file) => file.ImageScreen));
const VideoScreen = lazyScreen(() => import('./VideoScreen.tsx').then((file) => file.VideoScreen));

/**
 * Takes a photo or picks one from the gallery. Resolves to the cropped photo with a watermark, or to undefined if the
 * user goes back. A document gets no watermark, and its crop area initially covers the whole photo.
 */
export function pickImage({ isDocument = false } = {}): Promise<PickedFile | undefined> {
  return navigateTo<PickedFile>(<PickImageScreen isDocument={isDocument} />).result;
}

/**
 * Records a short video or picks one from the gallery. Resolves to the unprocessed file, or to undefined if the user
 * goes back.
 */
export function pickVideo(): Promise<PickedFile | undefined> {
  return navigateTo<PickedFile>(<PickVideoScreen />).result;
}

/**
 * Lets the user review picked files and crop photos. Photos are compressed and get a watermark. Other files are
 * returned unchanged. Resolves to undefined if the user goes back.
 *
 * Set `skipsWatermark` for photos with text, because the watermark would cover the text.
 */
export function editImages(files: PickedFile[], { skipsWatermark = false } = {}): Promise<PickedFile[] | undefined> {
  return navigateTo<PickedFile[]>(<MultiImagesEditScreen files={files} skipsWatermark={skipsWatermark} />).result;
}

/** Shows the pictures in full screen, starting with the one at `index`. */
export function showImages(urls: string[], index = 0): void {
  navigateTo(<ImageScreen urls={urls} index={index} />);
}

/** Shows the video at `index` in full screen. */
export function showVideo(urls: string[], index = 0): void {
  navigateTo(<VideoScreen urls={urls} index={index} />);
}
