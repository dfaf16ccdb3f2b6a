// Picked files on their way into the file store. Each is named by the time of its upload. Where it went is remembered
// with it: after a failure, a second try into the same folder sends only what is missing.

import { uploadFile } from '#platform/files.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { ApiFunctions } from './ApiFunctions.ts';
import { type Progress, shareProgress } from './progress.ts';

type Upload = { path: string; address: string; markedAddress?: string };

const uploads = new WeakMap<Blob, Map<string, Upload>>();
/** More at a time would wait inside the browser, and look as if they had come to a stop. */
const sideBySide = 4;

let latest = 0;

/** The present time in milliseconds, and never the same twice: two files of one moment get names of their own. */
export function uploadTime(): number {
  latest = Math.max(Date.now(), latest + 1);
  return latest;
}

/** The same in microseconds, by which files of chats are named. */
export function uploadMicroseconds(): number {
  return uploadTime() * 1000;
}

/** Answers the address to store. */
export async function uploadTo(folder: string, file: Blob, progress?: Progress): Promise<string> {
  return (await uploadOnce(folder, file, progress)).address;
}

/** A video that others will see gets the platform's mark. Answers the address to store. */
export async function uploadVideo(path: string, file: Blob, progress?: Progress): Promise<string> {
  return markedAddress({ path, address: await uploadFile(path, file, progress) });
}

export async function uploadVideoTo(folder: string, file: Blob, progress?: Progress): Promise<string> {
  return markedAddress(await uploadOnce(folder, file, progress));
}

/** Side by side. The addresses come in the order of the files; when one fails, all have failed. */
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
  // What is under way when one fails still arrives, and need not be sent again.
  await Promise.allSettled(lanes);
  await Promise.all(lanes);
  return addresses;
}

/** One after the other, so that large ones do not share a phone's connection. */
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

/** For a field that keeps one file: sends all that were picked, and answers the address of the last. */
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
