// HTTP requests to the services. Failures are thrown as a ServiceError.

import { ServiceError } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import { serviceAddress } from './address.ts';
import { network } from './network.ts';

/** A connection can break without an error, so every request needs a time limit. */
const defaultTimeoutMs = 30_000;

type RequestOptions = {
  method?: 'GET' | 'POST';
  body?: Json;
  token?: string | undefined;
  /** Whether to return the response even if its HTTP status is an error. Otherwise an error status throws. */
  anyStatus?: boolean;
  timeoutMs?: number | undefined;
  /** Sends the request even if the page closes in the meantime. */
  keepalive?: boolean;
};

/** Returns the parsed JSON of the response. `path` can also be an absolute address on another server. */
export async function fetchJson(
  path: string,
  {
    method = 'POST',
    body,
    token,
    anyStatus = false,
    timeoutMs = defaultTimeoutMs,
    keepalive = false,
  }: RequestOptions = {},
): Promise<Json> {
  const headers: Record<string, string> = {};
  if (token) headers.Authorization = `Bearer ${token}`;
  if (body !== undefined) headers['Content-Type'] = 'application/json';
  const signal = AbortSignal.timeout(timeoutMs);
  const request = { method, headers, body: body === undefined ? null : JSON.stringify(body), signal, keepalive };
  let ok: boolean;
  let text: string;
  try {
    const response = await fetch(serviceAddress(path), request);
    ok = response.ok;
    text = await response.text();
  } catch {
    network.reportUnreachable();
    throw new ServiceError('offline', 'The services cannot be reached.');
  }
  const result = parseJson(text);
  if (result === undefined) throw new ServiceError('failed', 'The response of the services is not valid JSON.');
  if (ok) return result;
  if (Object(result).code) throw ServiceError.fromJSON(Object(result));
  if (anyStatus) return result;
  throw new ServiceError('failed', 'The request failed.');
}

function parseJson(text: string): Json | undefined {
  try {
    return text === '' ? null : JSON.parse(text);
  } catch {
    return undefined;
  }
}
