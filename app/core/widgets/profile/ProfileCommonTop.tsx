import type { ReactNode } from 'react';
import { customPicture } from '../../models/defaultPictures.ts';
import { Avatar } from '../pictures/Avatar.tsx';
import styles from './ProfileCommonTop.module.css';

interface Props {
  imageUrl: string | undefined;
  /** Shown beside the picture, with white text. */
  children: ReactNode;
}

/** Top of a page about a user, with their picture. */
export function ProfileCommonTop({ imageUrl, children }: Props) {
  return (
    <div className={styles.top}>
      {/* The default picture of new accounts is hard to see on the header's color, so the logo replaces it. */}
      <Avatar url={customPicture(imageUrl)} placeholder="logo" />
      <div className={styles.content}>{children}</div>
    </div>
  );
}
