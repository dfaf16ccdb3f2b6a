import type { ReactNode } from 'react';
import { ownPicture } from '../../models/defaultPictures.ts';
import { Avatar } from '../pictures/Avatar.tsx';
import styles from './ProfileCommonTop.module.css';

interface Props {
  imageUrl: string | undefined;
  /** Beside the picture, white on the header of the screen. */
  children: ReactNode;
}

/** Whom a page is about. */
export function ProfileCommonTop({ imageUrl, children }: Props) {
  return (
    <div className={styles.top}>
      {/* A new account's own mark would be lost on the header's colour. */}
      <Avatar address={ownPicture(imageUrl)} placeholder="logo" />
      <div className={styles.content}>{children}</div>
    </div>
  );
}
