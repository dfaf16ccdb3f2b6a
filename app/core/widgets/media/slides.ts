import type { PickedFile } from '../../models/PickedFile.ts';

export interface SlideSources {
  imageUrls?: string[];
  movieUrls?: string[];
  /** Not uploaded yet. An empty list asks for the platform's default picture when there is nothing else to show. */
  localFiles?: PickedFile[];
}

export type Slide = { kind: 'file'; file: PickedFile } | { kind: 'image' | 'movie' | 'default'; address: string };

/** Files of this phone first, then pictures, then videos. */
export function slidesOf(
  { imageUrls = [], movieUrls = [], localFiles }: SlideSources,
  defaultImage: string | undefined,
): Slide[] {
  const slides: Slide[] = [
    ...(localFiles ?? []).map((file) => ({ kind: 'file' as const, file })),
    ...imageUrls.map((address) => ({ kind: 'image' as const, address })),
    ...movieUrls.map((address) => ({ kind: 'movie' as const, address })),
  ];
  if (slides.length > 0 || !localFiles || !defaultImage) return slides;
  return [{ kind: 'default', address: defaultImage }];
}
