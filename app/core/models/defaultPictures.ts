// The pictures of people and posts that have none of their own. A build can name others.

/** Where the code runs without having been built, as in measurements, there is none. */
const build: Partial<ImportMetaEnv> = import.meta.env ?? {};

export const defaultProfilePicture: string = build.VITE_DEFAULT_PROFILE_PICTURE || '/pictures/logo.svg';
export const newAccountPicture: string = build.VITE_NEW_ACCOUNT_PICTURE || '/icons/app-icon-192.png';
export const defaultBlogPicture: string = build.VITE_DEFAULT_BLOG_PICTURE || '/pictures/blog.jpg';

/** The address of a person's picture, if it is one of their own. */
export const ownPicture = (address: string | undefined): string | undefined =>
  address && address !== defaultProfilePicture && address !== newAccountPicture ? address : undefined;
