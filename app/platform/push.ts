// Messages that the services push to this device. They need no permission. This module only delivers them and displays
// nothing.

import { newId } from '#wire/newId.ts';
import { type PushMessage, pushTopic } from '#wire/push.ts';
import { type Connection, connection } from './connection.ts';
import { preferences } from './preferences.ts';

export type { PushMessage };

/** In milliseconds. Lets a visible tab take the messages first. */
const hiddenTabWaits = 1000;
const pauseAfterFailure = 30_000;

export class Pushes {
  constructor(
    private readonly connection: Connection,
    /** Identifies this device: the services push to the tokens that are stored in a user's document. */
    readonly token: string,
  ) {}

  /**
   * Each message reaches only one of the device's open tabs. Messages that arrived while no tab was open are delivered
   * immediately, oldest first. Returns a function that stops listening.
   */
  listen(heard: (messages: PushMessage[]) => void): () => void {
    let timer: ReturnType<typeof setTimeout>;
    let end: () => void;
    const take = () =>
      this.connection.request(pushTopic, this.token).then(
        (answer) => {
          const messages = answer as PushMessage[];
          if (messages.length > 0) heard(messages);
        },
        () => {}, // After a reconnect the services announce waiting messages again.
      );
    const told = () => {
      clearTimeout(timer);
      if (globalThis.document?.hidden) timer = setTimeout(take, hiddenTabWaits);
      else void take();
    };
    const begin = () => {
      end = this.connection.subscribe(pushTopic, this.token, told, () => {
        timer = setTimeout(begin, pauseAfterFailure);
      });
    };
    begin();
    return () => {
      clearTimeout(timer);
      end();
    };
  }
}

export const pushes = new Pushes(connection, keptToken());

/** Created on the device's first visit and kept from then on. */
function keptToken(): string {
  const token = preferences.get('push_token') ?? newId(32);
  preferences.set('push_token', token);
  return token;
}
