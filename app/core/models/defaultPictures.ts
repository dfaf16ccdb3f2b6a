// Default images for users and blog posts. Environment variables can replace them at build time.

/** `import.meta.env` is undefined when the code runs without Vite, as in benchmarks. */
const build: Partial<ImportMetaEnv> = import.meta.env ?? {};

export const defaultProfilePicture: string = build.VITE_DEFAULT_PROFILE_PICTURE || '/pictures/logo.svg';
export const newAccountPicture: string = build.VITE_NEW_ACCOUNT_PICTURE || '/icons/app-icon-192.png';
export const defaultBlogPicture: string = build.VITE_DEFAULT_BLOG_PICTURE || '/pictures/blog.jpg';

/** URL of a user's picture, or undefined if it is one of the defaults. */
export const customPicture = (address: string | undefined): string | undefined =>
  address && address !== defaultProfilePicture && address !== newAccountPicture ? address : undefined;
