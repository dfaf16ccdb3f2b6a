import type { PickedFile } from '../../models/PickedFile.ts';

export interface SlideSources {
  imageUrls?: string[];
  movieUrls?: string[];
  /**
   * Files that are not uploaded yet. If this list is empty and there are no other pictures or videos, a default picture
   * is shown. If `localFiles` is absent, there is no default picture.
   */
  localFiles?: PickedFile[];
}

export type Slide = { kind: 'file'; file: PickedFile } | { kind: 'image' | 'movie' | 'default'; url: string };

/** Local files come first, then pictures, then videos. */
export function slidesOf(
  { imageUrls = [], movieUrls = [], localFiles }: SlideSources,
  defaultImage: string | undefined,
): Slide[] {
  const slides: Slide[] = [
    ...(localFiles ?? []).map((file) => ({ kind: 'file' as const, file })),
    ...imageUrls.map((url) => ({ kind: 'image' as const, url })),
    ...movieUrls.map((url) => ({ kind: 'movie' as const, url })),
  ];
  if (slides.length > 0 || !localFiles || !defaultImage) return slides;
  return [{ kind: 'default', url: defaultImage }];
}
