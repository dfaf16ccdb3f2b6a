// What travels over the one socket between an open app and the services: JSON texts, and empty ones as a sign of
// life, which the services send back.

import type { ErrorCode } from './documents.ts';
import type { Json } from './encoding.ts';

export const socketPath = '/services/live';

/** In letters. The services hang up on whoever sends more. */
export const longestMessage = 4_000_000;

/** How the services hang up on a token that is forged or has run out. */
export const tokenRefused = 4401;

export type FromApp =
  /**
   * Who the app speaks for from now on; null for a guest. An app has a name and one socket. It has given up what still arrives
   * over an earlier one, which would undo what it has sent since.
   */
  | { token: string | null; app?: string }
  | { request: number; topic: string; body: Json; once: string }
  | { subscribe: number; topic: string; body: Json }
  | { end: number };

/** An answer, or one more message to a subscription. An error is the last one. */
export type FromServices = { to: number; body: Json } | { to: number; code: ErrorCode; message: string };
