// Requests to the services, with their errors as the app knows them.

import { ServiceError } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import { serviceAddress } from './address.ts';
import { network } from './network.ts';

/** A network can go without a word. In milliseconds. */
const usualPatience = 30_000;

type Asking = {
  method?: 'GET' | 'POST';
  body?: Json;
  token?: string | undefined;
  /** For what tells its outcome in the body, whatever the status is. */
  anyStatus?: boolean;
  /** How long an answer may take, in milliseconds. */
  patience?: number | undefined;
  /** Sent even when the page closes meanwhile. */
  keepalive?: boolean;
};

/** Answers the JSON that comes back. A whole address leads to another host. */
export async function ask(
  path: string,
  { method = 'POST', body, token, anyStatus = false, patience = usualPatience, keepalive = false }: Asking = {},
): Promise<Json> {
  const headers: Record<string, string> = {};
  if (token) headers.Authorization = `Bearer ${token}`;
  if (body !== undefined) headers['Content-Type'] = 'application/json';
  const signal = AbortSignal.timeout(patience);
  const request = { method, headers, body: body === undefined ? null : JSON.stringify(body), signal, keepalive };
  let ok: boolean;
  let text: string;
  try {
    const answer = await fetch(serviceAddress(path), request);
    ok = answer.ok;
    text = await answer.text();
  } catch {
    network.noteLoss();
    throw new ServiceError('offline', 'The services cannot be reached.');
  }
  const answer = read(text);
  if (answer === undefined) throw new ServiceError('failed', 'The services gave an answer that cannot be read.');
  if (ok) return answer;
  const { code, message } = Object(answer);
  if (code) throw new ServiceError(code, message);
  if (anyStatus) return answer;
  throw new ServiceError('failed', 'The services failed.');
}

function read(text: string): Json | undefined {
  try {
    return text === '' ? null : JSON.parse(text);
  } catch {
    return undefined;
  }
}
