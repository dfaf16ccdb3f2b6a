// Functions of the services that take their values in the address.

import { postTo } from '#platform/functions.ts';
import { storagePrefix } from '#wire/files.ts';

type Notice = { userId: string; clientId: string; title: string; body?: string; action?: string };

export class ApiFunctions {
  static readonly instance = new ApiFunctions();

  /** Writes a notification to the signed-in person, whose own id both ids must be. The action is a route to open. */
  async sendingNotification({ userId, clientId, title, body = '', action = '' }: Notice): Promise<void> {
    await postTo('sendNotification', { user_id: userId, client_id: clientId, title, body, action });
  }

  /** Answers the address of the marked video; empty when the video stays as it was uploaded. */
  async uploadUrlToAddWaterMark(storagePath: string): Promise<string> {
    const answer = await postTo('water_mark/', { path: storagePrefix + storagePath });
    const { result = '' } = Object(answer);
    if (typeof result !== 'string') throw new TypeError('The watermark service answered with no address.');
    return result;
  }
}
