// Copies of files from the network, which the person wants to have at hand. A browser may not keep them, or throw them
// away one day: then they are fetched again.

import { ServiceError } from '#wire/documents.ts';
import { serviceAddress } from './address.ts';

export interface FileCopy {
  /** As whoever answers the file tells it. Its name says nothing. */
  type: string;
  content(): Promise<Blob>;
}

// Pages that did not come over https have no such store.
const openStore = async () => caches.open('copies');
const storedAt = (key: string) => `/copies/${encodeURIComponent(key)}`;

export async function findCopy(key: string): Promise<FileCopy | undefined> {
  try {
    const kept = await (await openStore()).match(storedAt(key));
    return kept && { type: typeOf(kept), content: () => kept.clone().blob() };
  } catch {
    return undefined;
  }
}

/** Tells how much has come, from 0 to 1, where that is known. */
export async function downloadCopy(key: string, address: string, progress: (part: number) => void): Promise<FileCopy> {
  const content = await download(address, progress);
  try {
    await (await openStore()).put(storedAt(key), new Response(content));
  } catch {
    // There is no room for it. It lasts as long as whoever asked for it.
  }
  return { type: content.type, content: async () => content };
}

export async function download(address: string, progress?: (part: number) => void): Promise<Blob> {
  try {
    const answer = await fetch(serviceAddress(address));
    if (!answer.ok || !answer.body) throw new ServiceError('missing', 'There is no such file.');
    const size = Number(answer.headers.get('Content-Length'));
    const reader = answer.body.getReader();
    const pieces: Uint8Array<ArrayBuffer>[] = [];
    let received = 0;
    for (let piece = await reader.read(); !piece.done; piece = await reader.read()) {
      pieces.push(piece.value);
      received += piece.value.length;
      if (size > 0) progress?.(Math.min(received / size, 1));
    }
    return new Blob(pieces, { type: typeOf(answer) });
  } catch (error) {
    throw error instanceof ServiceError ? error : new ServiceError('offline', 'The file cannot be reached.');
  }
}

const typeOf = (answer: Response) => answer.headers.get('Content-Type')?.split(';')[0] ?? '';

/** Puts a file among the phone's downloads. */
export function saveFile(content: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = name.replace(/[/\\\p{Cc}]/gu, '_');
  link.click();
  // Some phones ask first, and read the file after that.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
