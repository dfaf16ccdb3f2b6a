// Short links, as app and services speak of them.

export type NewLink = {
  /** Which of the two apps it opens. */
  application: 'user' | 'provider';
  /** What stands behind the app's link prefix: "?campaignId=…" for an advertisement. */
  text: string;
  /** What messengers show beside the link. */
  preview?: LinkPreview;
};

export type LinkPreview = { title?: string; description?: string; imageUrl?: string };
