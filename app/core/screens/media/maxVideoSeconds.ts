/**
 * Maximum length in seconds of a video in an advertisement or chat. Keep in sync with the translated texts,
 * which mention the limit.
 */
export const maxVideoSeconds = 30;
