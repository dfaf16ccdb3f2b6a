/** What went wrong in the app, and nothing about the person who used it. */
export type CrashReport = {
  message: string;
  stack: string;
  /** The name of the script that the build gave out. */
  build: string;
  /** Where in the app it happened: an address without its host and query. */
  page: string;
};
