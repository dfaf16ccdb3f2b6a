// Picked files on their way into the file store. Each is named by the time of its upload.

import { uploadFile } from '#platform/files.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { ApiFunctions } from './ApiFunctions.ts';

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
export function uploadTo(folder: string, file: Blob): Promise<string> {
  return uploadFile(`${folder}/${uploadTime()}`, file);
}

/** A video that others will see gets the platform's mark. Answers the address to store. */
export async function uploadVideo(path: string, file: PickedFile): Promise<string> {
  const address = await uploadFile(path, file);
  return (await ApiFunctions.instance.uploadUrlToAddWaterMark(path)) || address;
}

export function uploadVideoTo(folder: string, file: PickedFile): Promise<string> {
  return uploadVideo(`${folder}/${uploadTime()}`, file);
}

/** All side by side. The addresses come in the order of the files; when one fails, all have failed. */
export function uploadAllTo(folder: string, files: PickedFile[]): Promise<string[]> {
  return Promise.all(files.map((file) => uploadTo(folder, file)));
}

/** One after the other, so that large ones do not share a phone's connection. */
export async function uploadInTurn(
  folder: string,
  files: PickedFile[],
  upload: (folder: string, file: PickedFile) => Promise<string> = uploadTo,
): Promise<string[]> {
  const addresses: string[] = [];
  for (const file of files) addresses.push(await upload(folder, file));
  return addresses;
}

/** Where one file is kept and several were picked, it is the last one. */
export async function uploadLastTo(folder: string, files: PickedFile[]): Promise<string | undefined> {
  return (await uploadInTurn(folder, files)).at(-1);
}
