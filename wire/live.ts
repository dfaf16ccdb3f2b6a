// Messages on the WebSocket between an open app and the services. They are JSON, except for empty messages, which serve
// as a heartbeat: the services send them back.

import type { ErrorJson } from './documents.ts';
import type { Json } from './encoding.ts';

export const socketPath = '/services/live';

/** In characters. The services close the connection if a message is longer. */
export const maxMessageLength = 4_000_000;

/** WebSocket close code for a forged or expired token. */
export const invalidTokenCloseCode = 4401;

export type ClientMessage =
  /**
   * Sets the user for all further requests. `token` is null for a guest.
   *
   * `app` identifies the running app. When the app reconnects, the services close its previous connection, so that
   * requests waiting there cannot overwrite newer changes.
   */
  | { token: string | null; app?: string }
  /** `once` is a unique id. If the app repeats the request after a reconnect, the services do not execute it again. */
  | { request: number; topic: string; body: Json; once: string }
  | { subscribe: number; topic: string; body: Json }
  /** Ends a subscription. `end` is the number that was sent as `subscribe`. */
  | { end: number };

/** An answer to a request, or a message to a subscription. An error ends the subscription. */
export type ServerMessage = { to: number; body: Json } | ({ to: number } & ErrorJson);
