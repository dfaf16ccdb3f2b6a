import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import styles from './ProfileIconItem.module.css';

/** A door to one of a person's pages. Four stand in a row. */
export function ProfileIconItem({ icon, label, onTap }: { icon: IconName; label: string; onTap: () => void }) {
  return (
    <button type="button" className={styles.item} onClick={onTap}>
      <span>
        <Icon name={icon} size={22} color="title" />
      </span>
      {label}
    </button>
  );
}
