// Constants for uploads, shared by the app and the services.

/** In bytes. Enough for a minute of video from a phone. */
export const maxFileBytes = 200 * 1024 * 1024;

/** Prefix of file paths in requests to the watermark service. */
export const storagePrefix = 'gs://vorlen/';
