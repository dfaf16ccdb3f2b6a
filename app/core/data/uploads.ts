// Uploads picked files to the file store and names them by the time of the upload. Finished uploads are remembered for
// each file, so a retry into the same folder only sends the files that are missing.

import { uploadFile } from '#platform/files.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { ApiFunctions } from './ApiFunctions.ts';
import { type OnProgress, shareProgress } from './progress.ts';

type Upload = { path: string; url: string; watermarkedUrl?: string };

const uploadsByFile = new WeakMap<Blob, Map<string, Upload>>();
/** The browser would queue further uploads, and `uploadFile` would abort them because they make no progress. */
const maxParallelUploads = 4;

let latestTime = 0;

/** The current time in milliseconds, but never the same value twice, so that each file gets a unique name. */
export function uploadTime(): number {
  latestTime = Math.max(Date.now(), latestTime + 1);
  return latestTime;
}

/** The current time in microseconds, never the same value twice. Used in the names of files that are sent in chats. */
export function uploadMicroseconds(): number {
  return uploadTime() * 1000;
}

/** Uploads a file and returns its URL. */
export async function uploadTo(folder: string, file: Blob, progress?: OnProgress): Promise<string> {
  return (await uploadOnce(folder, file, progress)).url;
}

/** Uploads a video, adds the marketplace's watermark and returns the URL. */
export async function uploadVideo(path: string, file: Blob, progress?: OnProgress): Promise<string> {
  return addWatermark({ path, url: await uploadFile(path, file, progress) });
}

export async function uploadVideoTo(folder: string, file: Blob, progress?: OnProgress): Promise<string> {
  return addWatermark(await uploadOnce(folder, file, progress));
}

/** Uploads files in parallel. Returns their URLs in the order of the files. Rejects when one of the uploads fails. */
export async function uploadAllTo(folder: string, files: PickedFile[], progress?: OnProgress): Promise<string[]> {
  const progressByFile = shareProgress(progress, sizesOf(files));
  const urls: string[] = [];
  const queue = [...files.entries()];
  const uploadFromQueue = async () => {
    for (let next = queue.shift(); next; next = queue.shift()) {
      const [index, file] = next;
      urls[index] = await uploadTo(folder, file, progressByFile[index]).catch((error) => {
        queue.length = 0;
        throw error;
      });
    }
  };
  const workers = Array.from({ length: maxParallelUploads }, uploadFromQueue);
  // After a failure, wait until the other running uploads are complete, so that a retry does not repeat them.
  await Promise.allSettled(workers);
  await Promise.all(workers);
  return urls;
}

/** Uploads files one after the other, so that large files do not compete for a phone's bandwidth. */
export async function uploadSequentially(
  folder: string,
  files: PickedFile[],
  progress?: OnProgress,
  upload = uploadTo,
): Promise<string[]> {
  const progressByFile = shareProgress(progress, sizesOf(files));
  const urls: string[] = [];
  for (const [index, file] of files.entries()) urls.push(await upload(folder, file, progressByFile[index]));
  return urls;
}

/** Uploads the only file in `files` and returns its URL. Returns undefined if `files` is empty. */
export async function uploadSingleTo(
  folder: string,
  files: PickedFile[],
  progress?: OnProgress,
): Promise<string | undefined> {
  return (await uploadSequentially(folder, files, progress)).at(-1);
}

const sizesOf = (files: Blob[]) => files.map(({ size }) => size);

async function uploadOnce(folder: string, file: Blob, progress?: OnProgress): Promise<Upload> {
  const uploadsByFolder = uploadsByFile.get(file) ?? new Map<string, Upload>();
  uploadsByFile.set(file, uploadsByFolder);
  let upload = uploadsByFolder.get(folder);
  if (!upload) {
    const path = `${folder}/${uploadTime()}`;
    upload = { path, url: await uploadFile(path, file, progress) };
    uploadsByFolder.set(folder, upload);
  }
  progress?.(1);
  return upload;
}

async function addWatermark(upload: Upload): Promise<string> {
  upload.watermarkedUrl ??= (await ApiFunctions.instance.uploadUrlToAddWaterMark(upload.path)) || upload.url;
  return upload.watermarkedUrl;
}
