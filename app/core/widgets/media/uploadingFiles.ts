import type { PickedFile } from '../../models/PickedFile.ts';

export interface UploadingFiles {
  /** Picked on this phone and not uploaded yet. */
  files: readonly PickedFile[];
  /** Uploaded earlier. Without any, there is nothing to tell the new files from. */
  imageUrls?: readonly string[];
  videoUrls?: readonly string[];
  /** Asks for a thing to be taken out, by its place in its own list. */
  onRemove: (removed: { kind: 'file' | 'image' | 'video'; index: number }) => void;
}

export const hasEarlierMedia = ({ imageUrls = [], videoUrls = [] }: UploadingFiles): boolean =>
  imageUrls.length + videoUrls.length > 0;

const keys = new WeakMap<PickedFile, number>();
let latest = 0;

/** Two files can have the same name. */
export function keyOf(file: PickedFile): number {
  const key = keys.get(file) ?? ++latest;
  keys.set(file, key);
  return key;
}
