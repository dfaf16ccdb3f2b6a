/** Message that the services push to a user's open app. All values are strings. */
export type PushMessage = { notification: { title: string; body: string }; data: Record<string, string> };

/**
 * Topic for push messages. A subscriber receives null when messages are waiting for its device, and fetches them with a
 * request. This way, only one of the device's tabs gets them.
 */
export const pushTopic = 'push';
