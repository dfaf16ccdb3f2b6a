import type { ReactNode } from 'react';
import styles from './EmptyListText.module.css';

interface Props {
  children: ReactNode;
  /** The address of a drawing above the text. */
  picture?: string | null;
  /** What the person can do about it. */
  action?: ReactNode;
}

/** In place of a list that has loaded and holds nothing. */
export function EmptyListText({ children, picture, action }: Props) {
  return (
    <div className={styles.empty} data-fills-page>
      {picture && <img src={picture} alt="" />}
      <p>{children}</p>
      {action}
    </div>
  );
}
