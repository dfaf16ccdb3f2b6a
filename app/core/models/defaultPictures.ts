// The pictures of people and posts that have none of their own. A build can name others.

export const defaultProfilePicture: string = import.meta.env.VITE_DEFAULT_PROFILE_PICTURE || '/pictures/logo.svg';
export const newAccountPicture: string = import.meta.env.VITE_NEW_ACCOUNT_PICTURE || '/icons/app-icon-192.png';
export const defaultBlogPicture: string = import.meta.env.VITE_DEFAULT_BLOG_PICTURE || '/pictures/blog.jpg';

/** The address of a person's picture, if it is one of their own. */
export const ownPicture = (address: string | undefined): string | undefined =>
  address && address !== defaultProfilePicture && address !== newAccountPicture ? address : undefined;
