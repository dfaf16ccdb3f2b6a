/** An error in the app, without personal data. */
export type CrashReport = {
  message: string;
  stack: string;
  /** Name of the script file, which identifies the build. */
  build: string;
  /** Path of the page where the error occurred, without host and query string. */
  page: string;
};
