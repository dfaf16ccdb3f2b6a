// What app and services agree on about uploads.

/** In bytes. A minute of a phone's video fits. */
export const largestFile = 200 * 1024 * 1024;
