/** What the services push to a person's open app. All values are texts. */
export type PushMessage = { notification: { title: string; body: string }; data: Record<string, string> };

/**
 * The topic of the live socket. An app that subscribes with its device's token hears a null whenever something waits
 * there. It fetches the messages by a request with the same token, so that one of a device's tabs gets them.
 */
export const pushTopic = 'push';
