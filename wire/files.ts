// What app and services agree on about uploads.

/** In bytes. A minute of a phone's video fits. */
export const largestFile = 200 * 1024 * 1024;

/** Stands before a file's path where the path alone could be anything: in the address of the watermark service. */
export const storagePrefix = 'gs://vorlen/';
