/**
 * Maximum length in seconds of a video in an advertisement or chat. The translated texts also mention this limit, so
 * change both together.
 */
export const maxVideoSeconds = 30;
