// Uploads picked files to the file store and names them by the time of the upload. Finished uploads are remembered for
// each file, so a retry into the same folder only sends the files that are missing.

import { uploadFile } from '#platform/files.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { ApiFunctions } from './ApiFunctions.ts';
import { type Progress, shareProgress } from './progress.ts';

type Upload = { path: string; address: string; markedAddress?: string };

const uploads = new WeakMap<Blob, Map<string, Upload>>();
/** Maximum number of parallel uploads. The browser would queue more, and `uploadFile` would abort those as stalled. */
const sideBySide = 4;

let latest = 0;

/** The current time in milliseconds, but never the same value twice, so that each file gets a unique name. */
export function uploadTime(): number {
  latest = Math.max(Date.now(), latest + 1);
  return latest;
}

/** Like `uploadTime`, but in microseconds. Names the files of chats. */
export function uploadMicroseconds(): number {
  return uploadTime() * 1000;
}

/** Returns the URL to store. */
export async function uploadTo(folder: string, file: Blob, progress?: Progress): Promise<string> {
  return (await uploadOnce(folder, file, progress)).address;
}

/** Uploads a video that other people will see, and adds the platform's watermark. Returns the URL to store. */
export async function uploadVideo(path: string, file: Blob, progress?: Progress): Promise<string> {
  return markedAddress({ path, address: await uploadFile(path, file, progress) });
}

export async function uploadVideoTo(folder: string, file: Blob, progress?: Progress): Promise<string> {
  return markedAddress(await uploadOnce(folder, file, progress));
}

/** Uploads files in parallel. Returns their URLs in the order of the files. Rejects when one of the uploads fails. */
export async function uploadAllTo(folder: string, files: PickedFile[], progress?: Progress): Promise<string[]> {
  const shares = shareProgress(progress, sizesOf(files));
  const addresses: string[] = [];
  const waiting = [...files.entries()];
  const sendWaiting = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const [index, file] = next;
      addresses[index] = await uploadTo(folder, file, shares[index]).catch((error) => {
        waiting.length = 0;
        throw error;
      });
    }
  };
  const lanes = Array.from({ length: sideBySide }, sendWaiting);
  // When an upload fails, let the others that are running finish, so that a retry need not send them again.
  await Promise.allSettled(lanes);
  await Promise.all(lanes);
  return addresses;
}

/** Uploads files one after the other, so that large files do not compete for a phone's bandwidth. */
export async function uploadInTurn(
  folder: string,
  files: PickedFile[],
  progress?: Progress,
  upload = uploadTo,
): Promise<string[]> {
  const shares = shareProgress(progress, sizesOf(files));
  const addresses: string[] = [];
  for (const [index, file] of files.entries()) addresses.push(await upload(folder, file, shares[index]));
  return addresses;
}

/** For a field that holds a single file: uploads all picked files and returns the URL of the last one. */
export async function uploadLastTo(
  folder: string,
  files: PickedFile[],
  progress?: Progress,
): Promise<string | undefined> {
  return (await uploadInTurn(folder, files, progress)).at(-1);
}

const sizesOf = (files: Blob[]) => files.map(({ size }) => size);

async function uploadOnce(folder: string, file: Blob, progress?: Progress): Promise<Upload> {
  const uploadsOfFile = uploads.get(file) ?? new Map<string, Upload>();
  uploads.set(file, uploadsOfFile);
  let upload = uploadsOfFile.get(folder);
  if (!upload) {
    const path = `${folder}/${uploadTime()}`;
    upload = { path, address: await uploadFile(path, file, progress) };
    uploadsOfFile.set(folder, upload);
  }
  progress?.(1);
  return upload;
}

async function markedAddress(upload: Upload): Promise<string> {
  upload.markedAddress ??= (await ApiFunctions.instance.uploadUrlToAddWaterMark(upload.path)) || upload.address;
  return upload.markedAddress;
}
