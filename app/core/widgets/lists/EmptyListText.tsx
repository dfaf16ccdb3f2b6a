import type { ReactNode } from 'react';
import styles from './EmptyListText.module.css';

interface Props {
  children: ReactNode;
  /** URL of an illustration above the text. */
  picture?: string | null;
  /** A button below the text, for example to add a first item. */
  action?: ReactNode;
}

/** Shown in place of a list that has no items. */
export function EmptyListText({ children, picture, action }: Props) {
  return (
    <div className={styles.empty} data-fills-page>
      {picture && <img src={picture} alt="" />}
      <p>{children}</p>
      {action}
    </div>
  );
}
