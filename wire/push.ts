/** Message that the services push to a user's open app. All values are strings. */
export type PushMessage = { notification: { title: string; body: string }; data: Record<string, string> };

/**
 * Topic for push messages. An app that subscribes with its device's token receives a null whenever messages are
 * waiting, and then fetches them by a request with the same token. So only one of the device's tabs gets them.
 */
export const pushTopic = 'push';
