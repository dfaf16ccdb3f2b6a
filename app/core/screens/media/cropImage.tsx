import type { Area } from '#platform/pictures.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { lazyScreen } from '../../navigation/lazyScreen.tsx';
import { navigateTo } from '../../navigation/navigation.ts';
import type { CropRatio } from './cropRatios.ts';

const CropScreen = lazyScreen(() => import('./CropScreen.tsx').then((file) => file.CropScreen));

/** Asks the user which part of a photo to keep. Resolves to undefined if they go back. */
export function cropImage(photo: PickedFile, ratio: CropRatio): Promise<Area | undefined> {
  return navigateTo<Area>(<CropScreen photo={photo} firstRatio={ratio} />).result;
}
