/** Message that the services push to a user's open app. All values are strings. */
export type PushMessage = { notification: { title: string; body: string }; data: Record<string, string> };

/**
 * Topic for push messages. When messages are waiting for a device, each of its open tabs receives null and can request
 * them. Only the first request returns them, so the user sees each message in one tab only.
 */
export const pushTopic = 'push';
