import { expect, test, vi } from 'vitest';
import { createUploadLimiter } from './uploadLimiter.ts';

const gigabyte = 1e9;

async function* pieces(count: number) {
  for (let n = 0; n < count; n++) yield new Uint8Array(10_000_000);
}

test('uploads are refused when the disk is nearly full or the user reaches the daily limit, even if many files arrive at once', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  let [free, received] = [1.04 * gigabyte, 0];
  const uploadLimiter = createUploadLimiter({ freeBytes: async () => free, uploadedToday: async () => received });
  const upload = async (uid: string, size: number, count = 1) => {
    let arrived = 0;
    for await (const piece of uploadLimiter.limit(uid, size, pieces(count))) {
      arrived += piece.length;
      free -= piece.length;
    }
    return arrived;
  };

  // The disk fills up while the file arrives.
  await expect(upload('omar', 1e8, 10)).rejects.toMatchObject({ code: 'failed' });
  await expect(upload('sara', 1)).rejects.toMatchObject({ code: 'failed' });
  free = 100 * gigabyte;
  received = 4.5 * gigabyte;
  const atOnce = await Promise.allSettled([1, 2, 3].map(() => upload('omar', 0.2 * gigabyte)));
  expect(atOnce.map(({ status }) => status)).toEqual(['fulfilled', 'fulfilled', 'rejected']);
  expect(await upload('omar', 0.4 * gigabyte)).toBe(10_000_000);
  // Once when the disk was full, and once when there was space again.
  expect(logged).toHaveBeenCalledTimes(2);
  logged.mockRestore();
});
