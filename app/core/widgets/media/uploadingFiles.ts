import type { PickedFile } from '../../models/PickedFile.ts';

export interface UploadingFiles {
  /** Picked files that are not uploaded yet. */
  files: readonly PickedFile[];
  /** URLs of previously uploaded media, which are listed separately from the new files. */
  imageUrls?: readonly string[];
  videoUrls?: readonly string[];
  /** Called to remove an item. `index` is its position in `files`, `imageUrls` or `videoUrls`, depending on `kind`. */
  onRemove: (removed: { kind: 'file' | 'image' | 'video'; index: number }) => void;
}

export const hasEarlierMedia = ({ imageUrls = [], videoUrls = [] }: UploadingFiles): boolean =>
  imageUrls.length + videoUrls.length > 0;

const keyByFile = new WeakMap<PickedFile, number>();
let lastKey = 0;

/** React key of a file. File names are not unique. */
export function keyOf(file: PickedFile): number {
  const key = keyByFile.get(file) ?? ++lastKey;
  keyByFile.set(file, key);
  return key;
}
