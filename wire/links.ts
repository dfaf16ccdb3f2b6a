// Types for short links, shared by the app and the services.

export type NewLink = {
  /** Which of the two apps the link opens. */
  application: 'user' | 'provider';
  /** Text that follows the app's link prefix, such as "?campaignId=…" for an advertisement. */
  text: string;
  /** Preview that messengers show with the link. */
  preview?: LinkPreview;
};

export type LinkPreview = { title?: string; description?: string; imageUrl?: string };
