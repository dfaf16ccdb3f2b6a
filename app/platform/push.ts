// Messages that the services push to this device. They need no permission, and nothing is drawn here.

import { newId } from '#wire/newId.ts';
import { type PushMessage, pushTopic } from '#wire/push.ts';
import { type Connection, connection } from './connection.ts';
import { preferences } from './preferences.ts';

export type { PushMessage };

/** So that a tab which the person sees comes first. */
const hiddenTabWaits = 1000;
const pauseAfterFailure = 30_000;

export class Pushes {
  constructor(
    private readonly connection: Connection,
    /** What the services know this device by: they push to the tokens that stand in a person's document. */
    readonly token: string,
  ) {}

  /**
   * Of the device's open tabs, one hears each message. What came while none was open is heard at once, the oldest
   * first. Answers how to stop.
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
        () => {}, // What still waits is told of again when the connection is back.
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

/** The device's own from its first visit on. */
function keptToken(): string {
  const token = preferences.get('push_token') ?? newId(32);
  preferences.set('push_token', token);
  return token;
}
