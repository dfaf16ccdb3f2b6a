import type { ReactNode } from 'react';
import styles from './SettingsItem.module.css';

interface Props {
  title: string;
  trailing?: ReactNode;
  onTap: () => void;
}

/** A row of a settings page. A tap anywhere on it counts. */
export function SettingsItem({ title, trailing, onTap }: Props) {
  return (
    <button type="button" className={styles.item} onClick={onTap}>
      <span>{title}</span>
      {trailing}
    </button>
  );
}
