/** Called with the completed part of the work, from 0 to 1. */
export type OnProgress = (part: number) => void;

/**
 * Returns a callback for each part of the work. `onProgress` gets the overall progress, with the parts weighted by
 * size.
 */
export function shareProgress(onProgress: OnProgress | undefined, sizes: number[]): OnProgress[] {
  const totalSize = sum(sizes);
  const completedSizes = sizes.map(() => 0);
  return sizes.map((size, index) => (part) => {
    completedSizes[index] = part * size;
    onProgress?.(totalSize > 0 ? sum(completedSizes) / totalSize : 1);
  });
}

export const bytesOf = (files: Blob[]): number => sum(files.map(({ size }) => size));

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);
