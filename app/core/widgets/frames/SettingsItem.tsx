import type { ReactNode } from 'react';
import styles from './SettingsItem.module.css';

interface Props {
  title: ReactNode;
  leading?: ReactNode;
  trailing?: ReactNode;
  /** If absent, the row only displays information. */
  onTap?: () => void;
}

/** A row of a settings page. If it has an `onTap`, the whole row is a button. */
export function SettingsItem({ title, leading, trailing, onTap }: Props) {
  const content = (
    <>
      {leading}
      <span className={styles.title}>{title}</span>
      {trailing}
    </>
  );
  if (!onTap) return <div className={styles.item}>{content}</div>;
  return (
    <button type="button" className={styles.item} onClick={onTap}>
      {content}
    </button>
  );
}
