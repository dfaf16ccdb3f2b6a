// Uploads to the file store. Anyone who knows the address of a file can read it.

import { ServiceError } from '#wire/documents.ts';
import { maxFileBytes } from '#wire/files.ts';
import { serviceAddress } from './address.ts';
import { identity } from './identity.ts';

/** Called with the fraction of the file that has been sent, from 0 to 1. */
type Progress = (fraction: number) => void;

type UploadRequest = { address: string; headers: Record<string, string>; file: Blob };
type UploadResponse = { status: number; text: string };

/** Uploads a file and returns its URL, which is relative to the app's own server: "/services/files/…". */
export async function uploadFile(path: string, file: Blob, progress?: Progress): Promise<string> {
  if (file.size > maxFileBytes)
    throw new ServiceError('too-large', `Files can be up to ${maxFileBytes / 1024 / 1024} MB.`);
  const send = typeof XMLHttpRequest === 'undefined' ? sendWithFetch : sendWithXhr;
  const address = serviceAddress(`/services/files/o/${encodeURIComponent(path)}`);
  return identity.withToken(async (token) => {
    const headers: Record<string, string> = token ? { Authorization: `Bearer ${token}` } : {};
    const { status, text } = await send({ address, headers, file }, progress);
    if (status === 200) return JSON.parse(text).address;
    throw parseError(text);
  });
}

function parseError(text: string): ServiceError {
  try {
    return ServiceError.fromJSON(JSON.parse(text));
  } catch {
    return new ServiceError('failed', 'The file could not be stored.');
  }
}

const offlineError = () => new ServiceError('offline', 'The services cannot be reached.');

/** Uploads are aborted after this time without progress, because a connection can break without an error. */
const stallTimeoutMs = 30_000;

/** `fetch` cannot report the progress of an upload, so this uses XMLHttpRequest. */
function sendWithXhr({ address, file, headers }: UploadRequest, progress?: Progress): Promise<UploadResponse> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open('PUT', address);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    let timer = 0;
    const restartStallTimer = () => {
      clearTimeout(timer);
      timer = window.setTimeout(() => request.abort(), stallTimeoutMs);
    };
    request.upload.onprogress = ({ loaded, total }) => {
      restartStallTimer();
      progress?.(total ? loaded / total : 1);
    };
    request.onload = () => resolve({ status: request.status, text: request.responseText });
    request.onerror = () => reject(offlineError());
    request.onabort = () => reject(offlineError());
    request.onloadend = () => clearTimeout(timer);
    request.send(file);
    restartStallTimer();
  });
}

async function sendWithFetch({ address, file, headers }: UploadRequest, progress?: Progress): Promise<UploadResponse> {
  try {
    const response = await fetch(address, { method: 'PUT', body: file, headers });
    progress?.(1);
    return { status: response.status, text: await response.text() };
  } catch {
    throw offlineError();
  }
}
