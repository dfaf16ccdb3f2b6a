// Keeps local copies of downloaded files. If the browser does not store a copy or deletes it later, the file is
// downloaded again.

import { ServiceError } from '#wire/documents.ts';
import { serviceAddress } from './address.ts';

export interface FileCopy {
  /** MIME type from the response headers, because the extension in the file name can be wrong. */
  type: string;
  content(): Promise<Blob>;
}

// Fails on pages without HTTPS, because browsers do not provide `caches` there.
const openCache = async () => caches.open('copies');
const cacheUrlOf = (key: string) => `/copies/${encodeURIComponent(key)}`;

export async function findCopy(key: string): Promise<FileCopy | undefined> {
  try {
    const cachedResponse = await (await openCache()).match(cacheUrlOf(key));
    return cachedResponse && { type: mimeTypeOf(cachedResponse), content: () => cachedResponse.clone().blob() };
  } catch {
    return undefined;
  }
}

/** Reports the progress from 0 to 1 if the size of the file is known. */
export async function downloadCopy(
  key: string,
  address: string,
  progress: (fraction: number) => void,
): Promise<FileCopy> {
  const content = await download(address, progress);
  try {
    await (await openCache()).put(cacheUrlOf(key), new Response(content));
  } catch {
    // The browser could not store the copy. The caller still gets the downloaded content.
  }
  return { type: content.type, content: async () => content };
}

export async function download(address: string, progress?: (fraction: number) => void): Promise<Blob> {
  try {
    const response = await fetch(serviceAddress(address));
    if (!response.ok || !response.body) throw new ServiceError('missing', 'File not found.');
    const size = Number(response.headers.get('Content-Length'));
    const reader = response.body.getReader();
    const chunks: Uint8Array<ArrayBuffer>[] = [];
    let receivedBytes = 0;
    for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
      chunks.push(chunk.value);
      receivedBytes += chunk.value.length;
      if (size > 0) progress?.(Math.min(receivedBytes / size, 1));
    }
    return new Blob(chunks, { type: mimeTypeOf(response) });
  } catch (error) {
    throw error instanceof ServiceError ? error : new ServiceError('offline', 'The file cannot be reached.');
  }
}

const mimeTypeOf = (response: Response) => response.headers.get('Content-Type')?.split(';')[0] ?? '';

/** Saves a file to the phone's downloads. */
export function saveFile(content: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = name.replace(/[/\\\p{Cc}]/gu, '_');
  link.click();
  // Keep the URL for a minute, because some phones read the file only after the user has confirmed the download.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
