/** Called with the completed fraction of the work, from 0 to 1. */
export type OnProgress = (fraction: number) => void;

/**
 * Combines the progress of several tasks. Returns one callback for each task. `onProgress` gets the overall progress,
 * weighted by the `sizes` of the tasks.
 */
export function shareProgress(onProgress: OnProgress | undefined, sizes: number[]): OnProgress[] {
  const totalSize = sum(sizes);
  const completedSizes = sizes.map(() => 0);
  return sizes.map((size, index) => (fraction) => {
    completedSizes[index] = fraction * size;
    onProgress?.(totalSize > 0 ? sum(completedSizes) / totalSize : 1);
  });
}

export const bytesOf = (files: Blob[]): number => sum(files.map(({ size }) => size));

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);
