// What the services do when they are asked by name.

import type { Json } from '#wire/encoding.ts';
import { ask } from './http.ts';
import { identity } from './identity.ts';

/** Never done twice by itself: after an 'offline' nobody knows whether it was done. */
export function callFunction(region: string, name: string, values: { [key: string]: Json } = {}): Promise<Json> {
  return identity.withToken((token) => ask(`/services/functions/${region}/${name}`, { body: values, token }));
}

type Posting = {
  /** They can stand on another one. */
  server?: string;
  /** The outcome stands in the body. Without this, an answer with the status of an error is one. */
  anyStatus?: boolean;
};

/** For those that take their values in the address: "sendNotification". */
export function postTo(
  path: string,
  query: Record<string, string>,
  { server = '/services/functions/', anyStatus = true }: Posting = {},
): Promise<Json> {
  const address = `${server}${path}?${new URLSearchParams(query)}`;
  return identity.withToken((token) => ask(address, { token, anyStatus }));
}
