// Receives messages that the services push to the open app. This works without the user's permission, unlike the system
// notifications in `systemNotices.ts`.

import { newId } from '#wire/newId.ts';
import { type PushMessage, pushTopic } from '#wire/push.ts';
import { type Connection, connection } from './connection.ts';
import { preferences } from './preferences.ts';

export type { PushMessage };

/** Hidden tabs fetch messages with this delay, so that a visible tab gets them instead. */
const hiddenTabDelayMs = 1000;
const resubscribeDelayMs = 30_000;

export class Pushes {
  constructor(
    private readonly connection: Connection,
    /** Identifies this device. A user's messages are pushed to all devices whose token is in the user's document. */
    readonly token: string,
  ) {}

  /**
   * Each message reaches only one of the device's open tabs. Messages that arrived while no tab was open are delivered
   * immediately, oldest first. Returns a function that stops listening.
   */
  listen(onMessages: (messages: PushMessage[]) => void): () => void {
    let timer: ReturnType<typeof setTimeout>;
    let unsubscribe: () => void;
    const fetchMessages = () =>
      this.connection.request(pushTopic, this.token).then(
        (response) => {
          const messages = response as PushMessage[];
          if (messages.length > 0) onMessages(messages);
        },
        () => {}, // After a reconnect the services announce waiting messages again.
      );
    const onAnnouncement = () => {
      clearTimeout(timer);
      if (globalThis.document?.hidden) timer = setTimeout(fetchMessages, hiddenTabDelayMs);
      else void fetchMessages();
    };
    const subscribe = () => {
      unsubscribe = this.connection.subscribe(pushTopic, this.token, onAnnouncement, () => {
        timer = setTimeout(subscribe, resubscribeDelayMs);
      });
    };
    subscribe();
    return () => {
      clearTimeout(timer);
      unsubscribe();
    };
  }
}

export const pushes = new Pushes(connection, getDeviceToken());

/** Returns the token that identifies this device. It is created when the app is opened for the first time. */
function getDeviceToken(): string {
  const token = preferences.get('push_token') ?? newId(32);
  preferences.set('push_token', token);
  return token;
}
