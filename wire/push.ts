/** Message that the services push to a user's open app. All values are strings. */
export type PushMessage = { notification: { title: string; body: string }; data: Record<string, string> };

/**
 * Topic for push messages. All open tabs of a device receive null as a signal that messages are waiting. Only the first
 * tab that requests the messages gets them, so the user sees each message once.
 */
export const pushTopic = 'push';
