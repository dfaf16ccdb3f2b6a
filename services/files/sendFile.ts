// Sends a file, or the requested part of it. The headers prevent uploaded files from running scripts on the app's
// origin.

import { open } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { pipeline } from 'node:stream/promises';
import type { StoredFile } from './store.ts';
import { canOpenInBrowser } from './types.ts';

export async function sendFile(file: StoredFile, content: string, request: IncomingMessage, response: ServerResponse) {
  const version = `"${file.content}"`;
  const headers: Record<string, string | number> = {
    'Content-Type': file.type,
    'X-Content-Type-Options': 'nosniff',
    'Accept-Ranges': 'bytes',
    ETag: version,
    // The browser may cache the file for a day. After that, the ETag avoids another download if the file has not
    // changed.
    'Cache-Control': 'private, max-age=86400',
    // Anyone who has the address may read the file, so pages of any origin may draw it on a canvas or use it as a mask.
    'Access-Control-Allow-Origin': '*',
    'Access-Control-Expose-Headers': 'Content-Length, Content-Range',
    'Cross-Origin-Resource-Policy': 'cross-origin',
  };
  if (!canOpenInBrowser(file.type)) {
    // No file name here, so that the `download` attribute of a link can set one.
    headers['Content-Disposition'] = 'attachment';
    headers['Content-Security-Policy'] = "default-src 'none'; style-src 'unsafe-inline'; img-src data:; sandbox";
  }
  if (request.headers['if-none-match'] === version) return response.writeHead(304, headers).end();

  const isSame = (request.headers['if-range'] ?? version) === version;
  const part = isSame ? parseRange(request.headers.range, file.size) : undefined;
  if (part === 'outside') return response.writeHead(416, { ...headers, 'Content-Range': `bytes */${file.size}` }).end();

  const [first, last] = part ?? [0, file.size - 1];
  if (part) headers['Content-Range'] = `bytes ${first}-${last}/${file.size}`;
  headers['Content-Length'] = last - first + 1;
  const handle = request.method === 'HEAD' || file.size === 0 ? undefined : await open(content);
  response.writeHead(part ? 206 : 200, headers);
  if (!handle) return response.end();
  // Video players often abort a request and ask for another part. This is not an error.
  await pipeline(handle.createReadStream({ start: first, end: last }), response).catch(() => {});
}

/**
 * Returns the first and the last byte of a range such as "bytes=0-99", "bytes=100-" or "bytes=-100". Returns 'outside'
 * if the range begins after the end of the file, and undefined if the whole file should be sent.
 */
function parseRange(range: string | undefined, size: number): [first: number, last: number] | 'outside' | undefined {
  const [, from, to] = range?.match(/^bytes=(\d*)-(\d*)$/) ?? [];
  if (from === undefined || to === undefined || (from === '' && to === '')) return undefined;
  const first = from === '' ? Math.max(0, size - Number(to)) : Number(from);
  const last = from === '' || to === '' ? size - 1 : Math.min(Number(to), size - 1);
  if (from !== '' && to !== '' && Number(to) < first) return undefined;
  return first <= last ? [first, last] : 'outside';
}
