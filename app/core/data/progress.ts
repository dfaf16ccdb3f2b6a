/** Called with the completed part of the work, from 0 to 1. */
export type Progress = (part: number) => void;

/** Returns a callback for each part of the work. `tell` gets the overall progress, with the parts weighted by size. */
export function shareProgress(tell: Progress | undefined, sizes: number[]): Progress[] {
  const whole = sum(sizes);
  const done = sizes.map(() => 0);
  return sizes.map((size, index) => (part) => {
    done[index] = part * size;
    tell?.(whole > 0 ? sum(done) / whole : 1);
  });
}

export const bytesOf = (files: Blob[]): number => sum(files.map(({ size }) => size));

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);
