import type { ReactNode } from 'react';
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
      <Avatar address={imageUrl} placeholder="logo" />
      <div className={styles.content}>{children}</div>
    </div>
  );
}
