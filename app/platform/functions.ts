// Calls functions of the services by name.

import type { Json } from '#wire/encoding.ts';
import { fetchJson } from './http.ts';
import { identity } from './identity.ts';

/** Never retries, because after an "offline" error it is unknown whether the function has run. */
export function callFunction(region: string, name: string, values: { [key: string]: Json } = {}): Promise<Json> {
  return identity.withToken((token) => fetchJson(`/services/functions/${region}/${name}`, { body: values, token }));
}

type QueryFunctionOptions = {
  /** Base address of the function, if it is on another server. */
  server?: string;
  /** Whether to return the response even if its HTTP status is an error. Otherwise an error status throws. */
  anyStatus?: boolean;
};

/** Calls a function such as "sendNotification", which expects its values in the query string. */
export function callQueryFunction(
  path: string,
  query: Record<string, string>,
  { server = '/services/functions/', anyStatus = true }: QueryFunctionOptions = {},
): Promise<Json> {
  const address = `${server}${path}?${new URLSearchParams(query)}`;
  return identity.withToken((token) => fetchJson(address, { token, anyStatus }));
}
